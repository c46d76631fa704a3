import { Done, needUser, Refusal, type Call, type Routes, type Theme } from '../theme.ts'
import { agreements } from '../records/agreements.ts'
import { bindToInviter } from '../records/dealers.ts'
import { createUser, needMobile, type User } from '../records/user.ts'
import { userDetail } from '../records/userCentre.ts'
import { tokenOf } from '../shop.ts'

const publicRecord = ({ password: _, ...user }: User) => user

/** No SMS leaves the sample: everybody knows its code. */
const SMS_CODE = '123456'

const checkCode = (code: string) => {
  if (code !== SMS_CODE) throw new Refusal('验证码错误')
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Completed by what other themes know about the user. */
const detailOf = (call: Call) => {
  const user = call.params.no_login ? call.user : needUser(call)
  const detail: Record<string, unknown> = userDetail(user ? publicRecord(user) : null, call.shop)
  for (const describe of call.shop.userDetails) {
    for (const [key, value] of Object.entries(describe(call))) {
      const known = detail[key]
      if (key === 'userInfo' && !user) continue
      detail[key] = isRecord(known) && isRecord(value) ? Object.assign({}, known, value) : value
    }
  }
  return detail
}

/** Who the user is, logging in and out. */
const routes: Routes = {
  'user.index/detail': detailOf,
  'user/login': ({ params, shop }) => {
    const user = shop.users.find(({ mobile }) => mobile === params.mobile)
    if (!user || user.password !== params.password) throw new Refusal('手机号或密码错误')
    return new Done('登录成功', { token: tokenOf(user), user_id: user.user_id })
  },
  'user.H5/sendSms': ({ params, shop }) => {
    const isKnown = shop.users.some(({ mobile }) => mobile === params.mobile)
    if (params.type === 'findBack' && !isKnown) throw new Refusal('该手机号尚未注册')
    return new Done('发送成功')
  },
  'user.H5/register': ({ params, shop }) => {
    checkCode(params.verCode)
    needMobile(params.mobile)
    if (shop.users.some(({ mobile }) => mobile === params.mobile))
      throw new Refusal('该手机号已注册，请直接登录')
    if (!params.password) throw new Refusal('请设置登录密码')
    const account = { mobile: params.mobile, password: params.password }
    const user = createUser({ ...account, balance: '0.00', integral: 0 })
    shop.users.push(user)
    bindToInviter(shop, user, params.referee_id)
    return new Done('注册成功')
  },
  'user.H5/findBack': ({ params, shop }) => {
    checkCode(params.verCode)
    const user = shop.users.find(({ mobile }) => mobile === params.mobile)
    if (!user) throw new Refusal('该手机号尚未注册')
    user.password = params.password
    return new Done('密码已更新，请重新登录')
  },
  'user.index/bindMobile': (call) => {
    const user = needUser(call)
    checkCode(call.params.verCode)
    needMobile(call.params.mobile)
    const isTaken = call.shop.users.some((one) => one !== user && one.mobile === call.params.mobile)
    if (isTaken) throw new Refusal('该手机号已绑定其他账号')
    user.mobile = call.params.mobile
    return new Done('绑定成功')
  },
  'user/isRead': (call) => {
    needUser(call).is_read = 1
    return null
  },
  'setting/getSettingContent': ({ params }) => agreements[params.type] ?? '',
  'user/updateStatus': (call) => {
    needUser(call).status = Number(call.params.status)
    return null
  },
  'user.dealer.User/reserveStaff': () => null,
}

export default { routes } satisfies Theme

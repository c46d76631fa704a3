import { randomUUID } from 'node:crypto'
import { Done, needUser, Refusal, type Routes } from '../backend.ts'
import { agreements } from '../records/agreements.ts'
import { createUser, type User } from '../records/user.ts'
import { MY_CARDS, userDetail } from '../records/userCentre.ts'

const publicRecord = ({ password: _, ...user }: User) => user

/** No SMS leaves the sample: everybody knows its code. */
const SMS_CODE = '123456'

const checkCode = (code: string) => {
  if (code !== SMS_CODE) throw new Refusal('验证码错误')
}

/** Who the user is, logging in and out. */
export const account: Routes = {
  'user.index/detail': (call) => {
    const user = call.params.no_login ? call.user : needUser(call)
    return userDetail(user ? publicRecord(user) : null, call.shop)
  },
  'card.card/myCard': ({ user }) => ({ data: user?.card_is_true ? MY_CARDS : [] }),
  'movie.Movie/inToMovie': ({ origin }) => `${origin}/sample/scan?title=${encodeURIComponent('电影')}`,
  'user/login': ({ params, shop }) => {
    const user = shop.users.find(({ mobile }) => mobile === params.mobile)
    if (!user || user.password !== params.password) throw new Refusal('手机号或密码错误')
    const token = randomUUID()
    shop.tokens.set(token, user)
    return new Done('登录成功', { token, user_id: user.user_id })
  },
  'user.H5/sendSms': ({ params, shop }) => {
    const isKnown = shop.users.some(({ mobile }) => mobile === params.mobile)
    if (params.type === 'findBack' && !isKnown) throw new Refusal('该手机号尚未注册')
    return new Done('发送成功')
  },
  'user.H5/register': ({ params, shop }) => {
    checkCode(params.verCode)
    if (shop.users.some(({ mobile }) => mobile === params.mobile))
      throw new Refusal('该手机号已注册，请直接登录')
    if (!params.password) throw new Refusal('请设置登录密码')
    shop.users.push(createUser({ mobile: params.mobile, password: params.password }))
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
  'user.dealer.User/bindingDistribution': () => null,
}

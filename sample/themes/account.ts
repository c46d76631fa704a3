import { randomUUID } from 'node:crypto'
import { Done, needUser, Refusal, type Routes } from '../backend.ts'
import type { User } from '../records/user.ts'

const publicRecord = ({ password: _, ...user }: User) => user

/** Who the user is, logging in and out. */
export const account: Routes = {
  'user.index/detail': (call) => {
    const user = call.params.no_login ? call.user : needUser(call)
    return { userInfo: user ? publicRecord(user) : null, member_Info: null }
  },
  'user/login': ({ params, shop }) => {
    const user = shop.users.find(({ mobile }) => mobile === params.mobile)
    if (!user || user.password !== params.password) throw new Refusal('手机号或密码错误')
    const token = randomUUID()
    shop.tokens.set(token, user)
    return new Done('登录成功', { token, user_id: user.user_id })
  },
  'user/updateStatus': (call) => {
    needUser(call).status = Number(call.params.status)
    return null
  },
  'user.dealer.User/reserveStaff': () => null,
  'user.dealer.User/bindingDistribution': () => null,
}

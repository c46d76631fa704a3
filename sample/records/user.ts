import { picture } from '../pictures.ts'
import { Refusal } from '../theme.ts'

export const needMobile = (mobile = '') => {
  if (!/^1\d{10}$/.test(mobile)) throw new Refusal('请输入正确的手机号')
}

let nextId = 1002

export const createUser = (given: Partial<User> = {}): User => ({
  user_id: nextId++,
  nickName: '微信用户',
  avatarUrl: picture('👩', { tone: 28 }),
  mobile: '',
  password: '',
  status: 1,
  balance: '268.50',
  integral: 1280,
  is_read: 1,
  e_credit_score: '80',
  dealer_user: 0,
  is_member: 0,
  member_level: 0,
  is_driver: 0,
  is_like: 1,
  birthday: 0,
  real_name: '',
  real_idcard: '',
  ...given,
})

export interface User {
  user_id: number
  nickName: string
  avatarUrl: string
  mobile: string
  password: string
  /** 1 active, 2 closed. */
  status: number
  balance: string
  integral: number
  is_read: number
  e_credit_score: string
  /** 1: a distributor. */
  dealer_user: number
  is_member: number
  member_level: number
  is_driver: number
  is_like: number
  /** Unix seconds, 0 when unknown. */
  birthday: number
  real_name: string
  real_idcard: string
}

import { picture } from '../pictures.ts'

let nextId = 1001

export const createUser = (given: Partial<User> = {}) => ({
  user_id: nextId++,
  nickName: '微信用户',
  avatarUrl: picture('👩', { tone: 28 }),
  mobile: '' as string,
  password: '',
  /** 1 active, 2 closed. */
  status: 1,
  balance: '268.50',
  integral: 1280,
  is_read: 1,
  ...given,
})

export interface User {
  user_id: number
  nickName: string
  avatarUrl: string
  mobile: string
  password: string
  status: number
  balance: string
  integral: number
  is_read: number
}

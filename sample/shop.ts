import { createUser, type User } from './records/user.ts'

/** Everything that the sample back end remembers while it runs. */
export const createShop = () => {
  const users = [createUser({ mobile: '13800000000', password: '123456', nickName: '林小满' })]
  const tokens = new Map<string, User>()
  return {
    users,
    tokens,
    userOf: (token?: string) => (token ? tokens.get(token) : undefined),
  }
}

export type Shop = ReturnType<typeof createShop>

import { createBusinesses } from './records/businesses.ts'
import { createCoupons } from './records/coupons.ts'
import { createEverydayGoods } from './records/everydayGoods.ts'
import { createDiscovery, createHome } from './records/layouts.ts'
import { createSpecialGoods } from './records/specialGoods.ts'
import { createUser, type User } from './records/user.ts'

/** Everything that the sample back end remembers while it runs. */
export const createShop = () => {
  const users = [createUser({ mobile: '13800000000', password: '123456', nickName: '林小满' })]
  const tokens = new Map<string, User>()
  const businesses = createBusinesses()
  const goods = [...createEverydayGoods(), ...createSpecialGoods()]
  return {
    users,
    tokens,
    userOf: (token?: string) => (token ? tokens.get(token) : undefined),
    businesses,
    goods,
    coupons: createCoupons(),
    home: createHome(goods, businesses),
    discovery: createDiscovery(goods),
  }
}

export type Shop = ReturnType<typeof createShop>

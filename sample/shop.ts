import type { AppSetting } from '../src/common/records.ts'
import { createBusinesses } from './records/businesses.ts'
import { createCoupons, createPointsCoupons, createUserCoupons } from './records/coupons.ts'
import { createEverydayGoods } from './records/everydayGoods.ts'
import { createDiscovery } from './records/layouts.ts'
import { createAddress, createHolder, type CartLine } from './records/purchases.ts'
import { createSpecialGoods } from './records/specialGoods.ts'
import type { Order } from './records/orders.ts'
import { createUser, type User } from './records/user.ts'
import { createUserMenu } from './records/userMenu.ts'
import type { Shortcut } from './records/shortcuts.ts'
import type { Call } from './theme.ts'

/** Tells who it is by itself: a login outlives the shop, which opens anew with every change of its code. */
export const tokenOf = ({ mobile }: User) => `sample-${mobile}`

/** Everything that the sample back end remembers while it runs. */
export const createShop = () => {
  const users = [
    createUser({
      user_id: 1001,
      mobile: '13800000000',
      password: '123456',
      nickName: '林小满',
      integral: 8600,
      // Who has 95 or more leaves no deposit.
      e_credit_score: '96',
    }),
  ]
  const tokens = new Map<string, User>()
  const businesses = createBusinesses()
  const goods = [...createEverydayGoods(), ...createSpecialGoods()]
  return {
    users,
    tokens,
    userOf: (token = '') => tokens.get(token) ?? users.find((user) => token === tokenOf(user)),
    businesses,
    goods,
    coupons: createCoupons(),
    pointsCoupons: createPointsCoupons(goods),
    userCoupons: createUserCoupons(users[0]),
    addresses: [
      createAddress({ user_id: users[0].user_id, default: 1 }),
      createAddress({
        user_id: users[0].user_id,
        name: '林爸爸',
        phone: '13900000002',
        detail: '南京西路 1266 号 恒隆广场 38 楼',
        region: { province: '上海市', city: '市辖区', region: '静安区' },
        codes: ['310000000', '310100000', '310106000'],
      }),
    ],
    holders: [
      createHolder({ user_id: users[0].user_id, default: 1 }),
      createHolder({
        user_id: users[0].user_id,
        name: '林小舟',
        phone: '13900000003',
        credit_no: '330106199001010018',
      }),
    ],
    cart: [] as CartLine[],
    /** The newest first. */
    orders: [] as Order[],
    /** Themes do their part of each order that has been paid. */
    onPaid: [] as ((order: Order) => void)[],
    /** They undo it once nothing of the order is left. */
    onReturned: [] as ((order: Order) => void)[],
    /** Switches and words of the operator's settings; themes add those of their pages. */
    setting: {} as AppSetting,
    /** Themes add theirs. */
    homeIcons: [] as Shortcut[],
    /** The phone is asked where it is; addresses are picked on a map, and people may change their picture. */
    asksPosition: false,
    /** Only people whose name has been verified may order. */
    wantsRealNames: false,
    userMenu: createUserMenu(),
    /** What the user's detail says besides the record; `userInfo` and `control` are completed. */
    userDetails: [] as ((call: Call) => Record<string, unknown>)[],
    discovery: createDiscovery(goods),
  }
}

export type Shop = ReturnType<typeof createShop>

import { DAY, MINUTE, now } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory, type Call } from '../theme.ts'
import type { Friend } from './friends.ts'
import type { Listing } from './goods.ts'
import type { Order } from './orders.ts'
import type { User } from './user.ts'

/** What a look at goods or a merchant takes off a bargain that has asked for it. */
const VISIT_REWARD = '1.50'

/** Somebody lets friends bring a price down. */
export interface Bargain {
  id: number
  owner: Friend
  goods_id: number
  spec_sku_id: string
  goods_price: string
  low_price: string
  /** What the owner has taken off himself, by starting and by his visits. */
  own: string[]
  cuts: { friend: Friend; money: string }[]
  /** When he has looked at the goods and at the shop, in Unix seconds. */
  visits: { goods?: number; shop?: number }
  end_time: number
  isBought: boolean
}

export const BY_BARGAIN = 5

export const bargains = themeMemory(() => [] as Bargain[])

/** What the owner pays now. */
export const priceOf = ({ goods_price, low_price, own, cuts }: Bargain) => {
  const amounts = [...own, ...cuts.map((cut) => cut.money)].map(cents)
  const cut = amounts.reduce((sum, amount) => sum + amount, 0)
  return money(Math.max(cents(low_price), cents(goods_price) - cut))
}

/** Cents that can still be taken off. */
export const restOf = (bargain: Bargain) => cents(priceOf(bargain)) - cents(bargain.low_price)

/** Cents taken off so far. */
export const doneOf = (bargain: Bargain) => cents(bargain.goods_price) - cents(priceOf(bargain))

/** Percent of the way down. */
export const progressOf = (bargain: Bargain) =>
  Math.round((doneOf(bargain) / (doneOf(bargain) + restOf(bargain))) * 100)

/** Whether its price was paid by another order. */
export const isSpent = (shop: Shop, { order_type, asked }: Order) =>
  order_type === BY_BARGAIN &&
  bargains(shop).some(({ id, isBought }) => isBought && String(id) === asked.group_id)

export const isRunning = ({ isBought, end_time }: Bargain) => !isBought && end_time > now()

/** A friend takes a third of what is left, or the last few yuan. */
export const cutBy = (bargain: Bargain, { user_id, nickName, avatarUrl }: Friend) => {
  const rest = restOf(bargain)
  const amount = money(rest > 3000 ? Math.round(rest / 3) : rest)
  bargain.cuts.push({ friend: { user_id, nickName, avatarUrl }, money: amount })
  return amount
}

/** Starts with a first cut of the owner's own. */
export const openBargain = (shop: Shop, { goods, more }: Listing, owner: User, skuId = '') => {
  const sku = goods.sku.find(({ spec_sku_id: id }) => String(id) === skuId) ?? goods.sku[0]
  const all = bargains(shop)
  const { user_id, nickName, avatarUrl } = owner
  const bargain: Bargain = {
    id: 41 + all.length,
    owner: { user_id, nickName, avatarUrl },
    goods_id: Number(goods.goods_id),
    spec_sku_id: String(sku.spec_sku_id),
    goods_price: String(sku.goods_price),
    low_price: String(more.bargain_data?.low_price),
    own: ['8.80'],
    cuts: [],
    visits: {},
    end_time: now() + DAY,
    isBought: false,
  }
  all.push(bargain)
  return bargain
}

/** A visit counts once, and is told while it lasts: its page asks several times. */
export const rewardVisit = ({ shop, user }: Call, id: string, place: 'goods' | 'shop') => {
  const bargain = bargains(shop).find((one) => String(one.id) === id && one.owner.user_id === user?.user_id)
  if (!bargain || !isRunning(bargain)) return ''
  if (!bargain.visits[place]) {
    bargain.visits[place] = now()
    bargain.own.push(VISIT_REWARD)
  }
  return now() - bargain.visits[place] < MINUTE ? VISIT_REWARD : '0.00'
}

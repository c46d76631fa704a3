import { DAY, HOUR, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { keptOf, type Order } from './orders.ts'
import type { Sale } from './otherSales.ts'
import { changeBalance } from './purse.ts'
import { settleCommission } from './salesmen.ts'

/** Purchases are paid back once enough others have bought the same through the buyer. */

export const FREE_BILL = 801

interface Person {
  user_id: number
  nickName: string
  avatarUrl: string
}

export interface CampaignItem {
  /** One of the two. */
  goods_id?: number
  card_id?: number
  category_id: number
  /** How many others have to buy it through somebody. */
  needed: number
}

/** Somebody who has bought through another, and what that one got for it, in cents. */
interface Helper {
  person: Person
  time: number
  money: number
}

/** A purchase in the campaign. */
export interface Entry {
  item: CampaignItem
  person: Person
  time: number
  price: number
  helpers: Helper[]
  /** For whom it counted. */
  helped?: { nickName: string; money: number }
  /** Of those who have bought here, who got the money, and what was paid. */
  bus_id?: number
  title?: string
  purchase?: Order | Sale
}

const ITEMS: CampaignItem[] = [
  { goods_id: 181, category_id: 2, needed: 2 },
  { card_id: 21, category_id: 3, needed: 3 },
  { goods_id: 120, category_id: 1, needed: 2 },
  { goods_id: 182, category_id: 2, needed: 4 },
  { card_id: 11, category_id: 2, needed: 3 },
  { goods_id: 183, category_id: 3, needed: 2 },
]

const person = (user_id: number, nickName: string, motif: string, tone: number): Person => ({
  user_id,
  nickName,
  avatarUrl: picture(motif, { width: 120, height: 120, tone }),
})

const ZHE = person(880_001, '住在运河边的阿哲', '🧑', 200)
const TANG = person(880_002, '糖糖妈妈', '👩', 330)
const XU = person(880_003, '徐大厨', '👨‍🍳', 30)
const YU = person(880_004, '小雨', '👧', 260)

const PRICES: Record<string, number> = {
  181: 3800,
  120: 6800,
  182: 12_800,
  183: 9900,
  21: 68_000,
  11: 16_800,
}

const createEntries = () => {
  const entries: Entry[] = []
  const add = (index: number, buyer: Person, age: number, ...helpers: Person[]) => {
    const item = ITEMS[index]
    const price = PRICES[item.goods_id ?? item.card_id!]
    const time = now() - age
    const paid = Math.round(price / item.needed)
    entries.push({
      item,
      person: buyer,
      time,
      price,
      helpers: helpers.map((helper, place) => ({ person: helper, time: time + place * HOUR, money: paid })),
    })
  }
  add(0, XU, 9 * DAY, YU, ZHE)
  add(0, TANG, 6 * DAY, YU, XU)
  add(0, ZHE, 2 * DAY, TANG)
  add(0, YU, DAY)
  add(1, TANG, 3 * DAY, XU)
  add(2, ZHE, 4 * DAY)
  add(2, XU, 2 * DAY)
  add(5, YU, 5 * DAY, ZHE, TANG)
  return entries
}

/** The oldest first. Once it is over, its goods and cards are sold like all others. */
export const campaign = themeMemory(() => ({ isOver: false, items: ITEMS, entries: createEntries() }))

export const isPaidBack = ({ item, helpers }: Entry) => helpers.length >= item.needed

interface Offer {
  goods_id?: unknown
  card_id?: unknown
}

export const findItem = ({ goods_id, card_id }: Offer) =>
  ITEMS.find((item) =>
    item.card_id ? String(item.card_id) === String(card_id) : String(item.goods_id) === String(goods_id),
  )

export const entriesOf = (shop: Shop, item: CampaignItem) =>
  campaign(shop).entries.filter((entry) => entry.item === item)

/** What a merchant has sold in the campaign, and how much of each price its buyer has got back, in cents. */
export const salesInCampaign = (shop: Shop, busId: number) =>
  campaign(shop).entries.flatMap(({ item, price, time: at, helpers, purchase, bus_id, title = '' }) => {
    const goods = shop.goods.find((one) => one.goods.goods_id === item.goods_id)?.goods
    if (Number(bus_id ?? goods?.bus_id) !== busId) return []
    const shared = purchase?.returned ?? helpers.reduce((sum, helper) => sum + helper.money, 0)
    return [{ name: goods?.goods_name ?? title, price, shared, at }]
  })

export const turnoverOf = (shop: Shop, busId: number) =>
  salesInCampaign(shop, busId).reduce((total, { price }) => total + price, 0)

/** Whom the next purchase of an item counts for: the person whose code was followed, or whoever waits longest. */
const nextInLine = (shop: Shop, item: CampaignItem, referee: unknown, buyer?: number) => {
  const waiting = entriesOf(shop, item).filter(
    (entry) => !isPaidBack(entry) && entry.person.user_id !== buyer,
  )
  return waiting.find(({ person: { user_id } }) => String(user_id) === String(referee)) ?? waiting[0]
}

/** What the page of goods or a card says of the campaign, and about the person whom a purchase helps. */
export const helpedBy = (shop: Shop, offer: Offer & { referee_id?: unknown }, buyer?: number) => {
  const item = findItem(offer)
  if (!item || campaign(shop).isOver) return {}
  const entry = nextInLine(shop, item, offer.referee_id, buyer)
  if (!entry) return { free_id: FREE_BILL, share_num: item.needed }
  const { avatarUrl: pid_avatarUrl, nickName: pid_nickName } = entry.person
  const share_num = item.needed - entry.helpers.length
  return { free_id: FREE_BILL, share_num, pid_avatarUrl, pid_nickName }
}

interface Joining extends Offer {
  referee_id?: unknown
  time?: number
  price: number
  purchase?: Order | Sale
  bus_id?: number
  title?: string
}

/** Somebody has paid, in cents, for something of the campaign: whom it helps gets a part of his own price back. */
export const joinCampaign = (
  shop: Shop,
  buyer: Person,
  { referee_id, time = now(), price, purchase, bus_id, title, ...offer }: Joining,
) => {
  const item = findItem(offer)
  if (!item || campaign(shop).isOver) return
  const { user_id, nickName, avatarUrl } = buyer
  const person = { user_id, nickName, avatarUrl }
  const entry: Entry = { item, person, time, price, purchase, bus_id, title, helpers: [] }
  const helped = nextInLine(shop, item, referee_id, user_id)
  if (helped) {
    const part = Math.round(helped.price / item.needed)
    // Some of it may have gone back already.
    const paid = helped.purchase ? Math.min(part, keptOf(helped.purchase)) : part
    helped.helpers.push({ person, time, money: paid })
    entry.helped = { nickName: helped.person.nickName, money: paid }
    payHelped(shop, helped, paid, `免单返现：${nickName}助力`, time)
  }
  campaign(shop).entries.push(entry)
}

const payHelped = (shop: Shop, { person, purchase }: Entry, paid: number, why: string, time: number) => {
  const owner = shop.users.find(({ user_id }) => user_id === person.user_id)
  if (!owner) return
  changeBalance(shop, owner, paid, why, time)
  if (!purchase) return
  purchase.returned = (purchase.returned ?? 0) + paid
  settleCommission(shop, purchase)
}

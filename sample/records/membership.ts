import { KINDS } from '../../src/components/goods/kinds.ts'
import type { MemberCard } from '../../src/pages/subPages/flow/api.ts'
import { DAY, dayText, now, startOf } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { createUserCoupon } from './coupons.ts'
import { createGoods, createSku, type Listing } from './goods.ts'
import type { Order } from './orders.ts'
import type { User } from './user.ts'

const rules = (lines: string[]) => `<ol>${lines.map((line) => `<li>${line}</li>`).join('')}</ol>`

/** What the membership card is called wherever it is offered. */
export const CLUB_CARD = '拾光会员卡'

/** Its kinds; the last three are not sold yet. */
export const CARD_NAMES = ['季卡', '年卡', '家庭卡', '亲友卡', '企业卡', '终身卡']
const [SEASON, YEAR, FAMILY] = CARD_NAMES

/** The kinds of the membership card, the simplest first. */
export const memberCards: (MemberCard & { content: string })[] = [
  {
    card_id: 1,
    card_title: `拾光会员 ${SEASON}`,
    card_price: '29.00',
    card_marking_price: '39.00',
    card_type: 1,
    card_time_date: 90,
    content: rules([
      '支付成功后立即生效，90 天内有效。',
      '会员价、会员专享商品和会员专享券，全城门店通用。',
      '未到期续费，有效期从原到期日顺延。',
      '会员卡仅限本人使用，开通后不支持退款。',
    ]),
  },
  {
    card_id: 2,
    card_title: `拾光会员 ${YEAR}`,
    card_price: '88.00',
    card_marking_price: '128.00',
    card_type: 1,
    card_time_date: 365,
    coupon: { name: '下午茶折扣' },
    coupon_number: 4,
    content: rules([`包含${SEASON}的全部权益。`, '随卡赠送 4 张下午茶折扣券，开卡后立即到账。']),
  },
  {
    card_id: 3,
    card_title: `拾光会员 ${FAMILY}`,
    card_price: '168.00',
    card_marking_price: '268.00',
    card_type: 2,
    /** Until the end of next year. */
    get card_time_date() {
      const year = Number(dayText().slice(0, 4))
      return { start_time: `${year}-01-01`, end_time: `${year + 1}-12-31` }
    },
    content: '',
  },
]

/** Each card adds its time to what is left; while one with days of its own runs, the others wait. */
interface Term {
  card_id: number
  /** Unix seconds. */
  from: number
  to: number
  /** The order that has brought it. */
  order_id?: number
}

/** By user id. Who lets his membership run out begins anew. */
const terms = themeMemory(() => new Map<number, Term[]>())

const endOfAll = (own: Term[]) => Math.max(now(), ...own.map(({ to }) => to))

/** Nothing for whoever holds no card now. */
export const membershipOf = (shop: Shop, user: Pick<User, 'user_id'> | undefined) => {
  const own = terms(shop).get(user?.user_id ?? 0) ?? []
  const current = own.filter(({ from, to }) => from <= now() && now() < to).at(-1)
  return (
    current && {
      card_id: current.card_id,
      card_number: `SG2026${String(user?.user_id).padStart(6, '0')}`,
      since: own[0].from,
      end: endOfAll(own),
      /** The kinds that follow, too. */
      owned: own.filter(({ to }) => now() < to).map(({ card_id: id }) => id),
    }
  )
}

type Membership = NonNullable<ReturnType<typeof membershipOf>>

/** Whoever is a member, and by which card, changes as time passes. */
export const markMembers = (shop: Shop) => {
  for (const user of shop.users.filter(({ user_id: id }) => terms(shop).has(id))) {
    const level = membershipOf(shop, user)?.card_id ?? 0
    if (level !== user.member_level) Object.assign(user, { member_level: level, is_member: level ? 1 : 0 })
  }
}

/** What is left of a term when another one begins waits until that is over. */
const makeWay = (term: Term, { from, to }: Term) => {
  if (term.to <= from) return [term]
  const later = { ...term, from: to + Math.max(0, term.from - from), to: to + term.to - from }
  return term.from < from ? [{ ...term, to: from }, later] : [later]
}

/** From the moment on in which it was paid; `order_id`: it goes back with that order. */
export const joinMembers = (
  shop: Shop,
  userId: number,
  cardId: number,
  { paid = now(), order_id }: { paid?: number; order_id?: number } = {},
) => {
  const card = memberCards.find(({ card_id: id }) => id === cardId)
  const user = shop.users.find(({ user_id: id }) => id === userId)
  if (!card || !user) return
  const { card_time_date: time, coupon_number: count = 0 } = card
  const own = membershipOf(shop, user) ? terms(shop).get(userId)! : []
  const from = typeof time === 'object' || !own.length ? paid : endOfAll(own)
  const to = typeof time === 'object' ? startOf(time.end_time) + DAY - 1 : from + Number(time) * DAY
  const term = { card_id: cardId, from, to, order_id }
  const all = [...own.flatMap((other) => makeWay(other, term)), term]
  all.sort((one, other) => one.from - other.from)
  terms(shop).set(userId, all)
  markMembers(shop)
  const gifts = Array.from({ length: Number(count) }, () =>
    createUserCoupon(user, { name: '下午茶折扣', coupon_type: 20, discount: '8.5', order_id }),
  )
  shop.userCoupons.unshift(...gifts)
}

/** Without what an order has brought, which was given back: later terms move forward. */
export const leaveMembers = (shop: Shop, { user_id, order_id }: Order) => {
  const own = terms(shop).get(user_id) ?? []
  const rest: Term[] = []
  for (const term of own.filter((one) => one.order_id !== order_id)) {
    const from = Math.min(term.from, endOfAll(rest))
    rest.push({ ...term, from, to: term.to - (term.from - from) })
  }
  if (rest.length === own.length) return
  terms(shop).set(user_id, rest)
  markMembers(shop)
}

export const endText = ({ end }: Membership) => dayText(end)

const gift = (goods_id: number, cardId: number, price: string, name: string, motifs: string[]) => ({
  cardId,
  listing: {
    goods: createGoods({
      goods_id,
      goods_name: name,
      motifs,
      transport_type: KINDS.online.type,
      isexpress: 1,
      iszt: 1,
      bus_id: 7,
      // Only members' pages offer them.
      goods_status: 20,
      sku: [createSku({ goods_price: price, line_price: '0.00' })],
    }),
    more: {},
    isSoldApart: true,
  } satisfies Listing,
})

/** Goods that bring a card along. */
export const giftPacks = themeMemory(() => [
  gift(951, 1, '69.00', '入会礼 龙井新茶 50 克 + 季卡', ['🍵🎁', '🍵']),
  gift(952, 2, '158.00', '入会礼 手冲咖啡套装（手摇磨豆机、滤杯、挂耳 20 包）+ 年卡', ['☕🎁', '☕']),
  gift(953, 3, '268.00', '入会礼 湖畔露营野餐篮 + 家庭卡', ['🧺🎁', '🧺']),
])

/** The card that is a part of these goods. */
export const cardIn = (shop: Shop, goodsId: number) =>
  giftPacks(shop).find(({ listing }) => Number(listing.goods.goods_id) === goodsId)?.cardId

/** What a member saves on a piece of these goods, in cents. */
export const memberSaving = ({ goods }: Listing) =>
  Number(goods.is_member_price) === 1 ? cents(goods.coupon_price) : 0

export const memberPrice = (listing: Listing, price: unknown) => money(cents(price) - memberSaving(listing))

export interface MemberCoupon {
  coupon_id: number
  name: string
  coupon_type: number
  reduce_price?: string
  discount?: string
  min?: string
  max?: string
  rule: number
  rule_min_money: string
  /** What it costs in points, if it isn't free. */
  integral?: number
  /** How much of it is gone, from 0 to 1; -1 when nobody counts. */
  much: number
}

const NAMES = ['早餐立减', '周末电影券', '书店代金券', '洗衣券', '鲜花券', '健身体验券', '咖啡券', '打车券']

export const memberCoupons: MemberCoupon[] = [
  {
    coupon_id: 801,
    name: '会员满减',
    coupon_type: 10,
    reduce_price: '20',
    rule: 0,
    rule_min_money: '99',
    much: 0.29,
  },
  {
    coupon_id: 802,
    name: '会员日八折',
    coupon_type: 20,
    discount: '8',
    rule: 1,
    rule_min_money: '0',
    much: 0.57,
  },
  {
    coupon_id: 803,
    name: '会员包邮',
    coupon_type: 30,
    reduce_price: '10',
    rule: 0,
    rule_min_money: '39',
    much: -1,
  },
  {
    coupon_id: 804,
    name: '会员手气券',
    coupon_type: 40,
    min: '1',
    max: '30',
    rule: 0,
    rule_min_money: '50',
    much: 0.92,
  },
  ...NAMES.map((name, place) => ({
    coupon_id: 805 + place,
    name,
    coupon_type: 10,
    reduce_price: String(5 + place),
    rule: 0,
    rule_min_money: '30',
    much: place / 10,
  })),
]

const perk = (motif: string, name: string) => ({
  files: { file_path: picture(motif, { width: 320, height: 220 }) },
  name,
})

/** What each kind of the card opens on the road. */
export const travelRights = [
  {
    card_id: 1,
    name: SEASON,
    remark1: '3 项权益',
    remark: '逛一逛杭州',
    remark2: '景点检票免排队',
    images: [perk('🛶', '西湖游船优先登船'), perk('🚲', '共享单车月卡'), perk('☕', '景区咖啡买一送一')],
    content: '<p>· 60 家景点检票免排队</p><p>· 每月一次免费寄存行李</p>',
  },
  {
    card_id: 2,
    name: YEAR,
    remark1: '6 项权益',
    remark: '周末说走就走',
    remark2: '民宿免费升级房型',
    images: [
      perk('🏡', '民宿免费升级房型，周五周六也可以用'),
      perk('♨️', '温泉双人票会员价'),
      perk('🚄', '高铁贵宾厅两次'),
      perk('🍜', '老字号排队优先'),
    ],
    content: `<p>· 包含${SEASON}的全部权益</p><p>· 民宿免费升级房型，全年 4 次</p><p>· 高铁贵宾厅全年 2 次，可带一位同伴</p><p>· 入住当天 18 点前可免费取消</p>`,
  },
  {
    card_id: 3,
    name: FAMILY,
    remark1: '8 项权益',
    remark: '一家人的假期',
    remark2: '儿童免票',
    images: [],
    content: '<p>· 两位成人、两位儿童共用一张卡</p><p>· 亲子乐园儿童免票，全年不限次</p>',
  },
]

export const poster = {
  image_list: [
    picture('🛶🌿', { width: 750, height: 760, text: '一张卡，走遍江南' }),
    picture('🏡🌾', { width: 750, height: 560, text: '民宿免费升级房型' }),
    picture('🚄', { width: 750, height: 560, text: '高铁贵宾厅等你' }),
  ],
  button_status: true,
  title: '旅行权益卡',
  bg_color: '#F2D0A5',
  text_color: '#3A3D48',
}

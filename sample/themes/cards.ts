import { DAY, dayOf, HOUR, now } from '../clock.ts'
import { payFor } from '../payments.ts'
import { picture } from '../pictures.ts'
import { cents } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import { createUserCoupon, offeredTerm, worthOf } from '../records/coupons.ts'
import { helpedBy, joinCampaign } from '../records/freeBill.ts'
import { createSale, type Sale } from '../records/otherSales.ts'
import { distanceTo } from '../records/places.ts'
import type { Shop } from '../shop.ts'
import {
  Done,
  needUser,
  once,
  pageOf,
  Refusal,
  themeMemory,
  type Call,
  type Routes,
  type Theme,
} from '../theme.ts'
import { needPost, needRedeemer, storesInSight } from './backOffice.ts'
import { drawPoster } from './posters.ts'
import { isOpenNow } from './shops.ts'

const SIZE = { width: 690, height: 300 }
const face = (motif: string, tone: number) => picture(motif, { ...SIZE, tone, banner: true })

/** Each class of cards is taken by the stores of some merchants. */
const CLASSES = [
  { id: 1, name: '咖啡次卡', alias_title: '街角的一杯', motif: '☕', tone: 28, merchants: [2] },
  { id: 2, name: '运动次卡', alias_title: '游泳 · 羽毛球 · 私教', motif: '🏊', tone: 200, merchants: [9] },
  { id: 3, name: '美发次卡', alias_title: '', motif: '💇', tone: 320, merchants: [5] },
  { id: 4, name: '杭州通吃卡', alias_title: '一张卡，吃遍半座城', motif: '🍚', tone: 20, merchants: [1, 2] },
]

interface Kind {
  card_id: number
  class_id: number
  /** 1 a fixed number of uses, 2 uses that are bought by count. */
  type: number
  title: string
  number: number
  unit_price: string
  content: string
  /** Coupons of the shop that come with it. */
  gifts?: number[]
}

const rules = (...lines: string[]) => `<ul>${lines.map((line) => `<li>${line}</li>`).join('')}</ul>`

const KINDS: Kind[] = [
  {
    card_id: 11,
    class_id: 1,
    type: 1,
    title: '手冲咖啡 10 次卡',
    number: 10,
    unit_price: '168.00',
    content: rules('任选一款手冲或拿铁，每次一杯', '自购买之日起一年内有效，可与朋友同享'),
    gifts: [1, 12],
  },
  {
    card_id: 12,
    class_id: 1,
    type: 1,
    title: '早八拿铁 22 次卡（工作日 11 点前）',
    number: 22,
    unit_price: '298.00',
    content: rules('仅限工作日 11:00 前使用，每天最多两次'),
  },
  {
    card_id: 13,
    class_id: 1,
    type: 2,
    title: '按次充值，随买随喝',
    number: 0,
    unit_price: '18.50',
    content: rules('买几次用几次，不限时间'),
  },
  {
    card_id: 21,
    class_id: 2,
    type: 1,
    title: '游泳 20 次卡',
    number: 20,
    unit_price: '680.00',
    content: rules(
      '含淋浴和储物柜，泳帽和泳镜请自备',
      '每天 6:30 到 21:30 开放，周一上午换水，10 点后入场',
      '入场前请出示核销码，一次一人；家人朋友可以共用一张卡',
      '1.4 米以下儿童须由成人陪同，一大一小算一次',
      '自购买之日起两年内有效，未用完的次数可以到店办理退款',
    ),
    gifts: [13],
  },
  {
    card_id: 22,
    class_id: 2,
    type: 1,
    title: '羽毛球畅打 8 次卡',
    number: 8,
    unit_price: '320.00',
    content: rules('每次两小时，请提前一天预约场地'),
  },
  {
    card_id: 31,
    class_id: 3,
    type: 1,
    title: '洗剪吹 5 次卡',
    number: 5,
    unit_price: '238.00',
    content: rules('发型师任选，染烫另计'),
  },
  {
    card_id: 41,
    class_id: 4,
    type: 1,
    title: '工作日午餐 12 次卡',
    number: 12,
    unit_price: '299.90',
    content: rules('每次一份套餐，周一至周五 11:00-14:00', '饮品另付'),
  },
]

interface Held {
  id: number
  user_id: number
  card_id: number
  card_number: string
  number: number
}

/** The code that is on somebody's screen; one write-off each. */
interface Showing {
  index: string
  card: Held
  /** Uses that were taken with it. */
  used: number
}

interface Use {
  card: Held
  bus_name: string
  store_name: string
  check_time: number
  hx_number: number
  have_number: number
}

export const cards = themeMemory(() => ({
  held: [] as Held[],
  showings: [] as Showing[],
  /** The newest first. */
  uses: [] as Use[],
  buyers: new Map<number, { user_name: string; mobile: string }>(),
  /** Through whom somebody looked at a card of the free-bill campaign last. */
  inviters: new Map<number, string | undefined>(),
  /** Each can be exchanged once. */
  codes: new Map([
    ['DONGRI2026', 41],
    ['KAFEI10', 11],
  ]),
}))

let nextId = 1

const hold = (shop: Shop, user_id: number, kind: Kind, number = kind.number) => {
  const id = nextId++
  const card = {
    id,
    user_id,
    card_id: kind.card_id,
    card_number: `8826 ${4000 + id} ${7310 + id * 3}`,
    number,
  }
  cards(shop).held.unshift(card)
  return card
}

/** Uses that are bought by count are added to the card that somebody has. */
const sell = (shop: Shop, user_id: number, kind: Kind, count: number) => {
  const isOwn = (card: Held) => card.user_id === user_id && card.card_id === kind.card_id
  const card = kind.type === 2 && cards(shop).held.find(isOwn)
  if (card) card.number += count
  else hold(shop, user_id, kind, kind.type === 2 ? count : kind.number)
}

const kindOf = (id: number | string) => {
  const kind = KINDS.find(({ card_id }) => String(card_id) === String(id))
  if (!kind) throw new Refusal('卡片不存在或已下架')
  return kind
}

const classOf = ({ class_id }: Kind) => CLASSES.find(({ id }) => id === class_id)!

const toHeldRow = ({ user_id: _, ...card }: Held) => {
  const kind = kindOf(card.card_id)
  const { motif, tone } = classOf(kind)
  return {
    ...card,
    title: kind.title,
    content: kind.content,
    image: face(motif, tone),
    logo: picture(motif, { width: 96, height: 96, tone }),
  }
}

const cardsOf = ({ shop, user }: Call) =>
  cards(shop).held.filter(({ user_id: owner }) => owner === user?.user_id)

const ownCard = (call: Call) => {
  needUser(call)
  const card = cardsOf(call).find(({ id }) => String(id) === call.params.id)
  if (!card) throw new Refusal('卡片不存在')
  return card
}

/** Where several merchants take a card, the first has issued it. */
const sellerOf = (kind: Kind) => classOf(kind).merchants[0]

const acceptingStores = (shop: Shop, merchants: number[]) =>
  shop.businesses
    .filter(({ id }) => merchants.includes(id))
    .flatMap(({ store, logo }) => store.map((one) => ({ ...one, logo })))

export const storesTaking = (shop: Shop, card_id: number | string) =>
  acceptingStores(shop, classOf(kindOf(card_id)).merchants)

/** A card as other offers show it. */
export const cardOnOffer = (card_id: number | string) => {
  const kind = kindOf(card_id)
  const { motif, tone } = classOf(kind)
  return { title: kind.title, unit_price: kind.unit_price, image: [{ file_path: face(motif, tone) }] }
}

/** Its motif alone, for a small square. */
export const cardThumb = (card_id: number | string) => picture(classOf(kindOf(card_id)).motif)

const showCode = (shop: Shop, card: Held) => {
  const { showings } = cards(shop)
  const showing: Showing = { index: `${card.id}-${showings.length + 1}`, card, used: 0 }
  showings.push(showing)
  return showing
}

const gift = (shop: Shop, id: number) => {
  const coupon = shop.coupons.find(({ coupon_id }) => coupon_id === id)
  if (!coupon) throw new Error(`The shop has no coupon ${id}`)
  const { start_time, end_time } = offeredTerm()
  const time = { stime: start_time / 1000, etime: end_time / 1000, expire_type: 10 }
  return { ...coupon, ...time, use_desc: '购卡后自动到账，一个月内有效，不与其他优惠同享' }
}

const buying: Routes = {
  'card.card/index': () =>
    CLASSES.map(({ id: card_class_id, name, alias_title, motif, tone }) => ({
      card_class_id,
      name,
      alias_title,
      color: '#4a2f1c',
      // Between its name and its button.
      image: picture(motif, { ...SIZE, tone }),
    })),
  'card.card/cardBusiness': (call) => {
    const { shop, params } = call
    const { card_class_id, card_id, store_name = '' } = params
    const classId = card_id ? kindOf(card_id).class_id : Number(card_class_id)
    const { merchants = [] } = CLASSES.find(({ id }) => id === classId) ?? {}
    const rows = acceptingStores(shop, merchants)
      .filter(({ name }) => name.includes(store_name))
      .map((store) => {
        const { id: store_id, bus_id, name, mobile, address, lat, lng, logo } = store
        return {
          id: 90_000 + store_id,
          store_id,
          bus_id,
          name,
          mobile,
          lat,
          lng,
          storelogo: logo,
          detailed_address: address,
          width: distanceTo(call, store),
          week: isOpenNow(shop, store) ? 1 : 2,
        }
      })
    rows.sort((one, other) => Number(one.width) - Number(other.width))
    return pageOf(rows, { ...params, listRow: params.list_rows })
  },
  'card.card/cardDetail': ({ shop, params, user }) => {
    const { card_class_id, card_id, free_id, referee_id } = params
    if (user && free_id) cards(shop).inviters.set(user.user_id, referee_id)
    const offered = KINDS.filter((kind) =>
      card_class_id ? String(kind.class_id) === card_class_id : String(kind.card_id) === card_id,
    )
    return offered.map(({ gifts = [], ...kind }) => ({
      ...kind,
      // The rules of all of them stand together.
      content: offered.length > 1 ? `<p><b>${kind.title}</b></p>${kind.content}` : kind.content,
      coupon: gifts.map((id) => gift(shop, id)),
      ...(free_id && helpedBy(shop, { card_id: kind.card_id, referee_id }, user?.user_id)),
    }))
  },
  'card.card/lastOrderInfo': (call) => cards(call.shop).buyers.get(needUser(call).user_id) ?? null,
  'card.card/buyCard': once((call) => {
    const { shop, params } = call
    const buyer = needUser(call)
    const { user_id } = buyer
    const kind = kindOf(params.card_id)
    const count = kind.type === 2 ? Number(params.number) : 1
    if (!Number.isInteger(count) || count < 1) throw new Refusal('请填写购买次数')
    const price = cents(kind.unit_price) * count
    const referee_id = cards(shop).inviters.get(user_id)
    const hand = (sale: Sale) => {
      if (params.free_id) {
        const { card_id, title } = kind
        joinCampaign(shop, buyer, { card_id, referee_id, price, purchase: sale, bus_id: sale.bus_id, title })
      }
      sell(shop, user_id, kind, count)
      cards(shop).buyers.set(user_id, { user_name: params.user_name, mobile: params.mobile })
      for (const id of kind.gifts ?? []) {
        shop.userCoupons.unshift(createUserCoupon(buyer, worthOf(gift(shop, id))))
      }
    }
    return payFor(call, price, `购买次卡：${kind.title}`, hand, { bus_id: sellerOf(kind) })
  }),
}

const using: Routes = {
  'card.card/myCard': (call) => {
    if (!call.params.no_login) needUser(call)
    return pageOf(cardsOf(call).map(toHeldRow), { ...call.params, listRow: call.params.list_rows })
  },
  'card.card/cardShow': (call) => toHeldRow(ownCard(call)),
  'card.card/cardQrCode': (call) => {
    const { index, card } = showCode(call.shop, ownCard(call))
    const scene = encodeURIComponent(`ci=${card.id}`)
    return { index, qrimg: qrCode(`${call.origin ?? ''}/?aUrl=card&param=${scene}`) }
  },
  'card.card/qrHx': (call) => {
    needUser(call)
    const showing = cards(call.shop).showings.find(({ index }) => index === call.params.index)
    return { bool: Boolean(showing?.used), number: showing?.used ?? 0 }
  },
  'card.card/codeExchange': (call) => {
    const { user_id } = needUser(call)
    const { codes } = cards(call.shop)
    const code = (call.params.code ?? '').trim().toUpperCase()
    const kind = codes.get(code)
    if (!kind) throw new Refusal('兑换码无效或已使用')
    codes.delete(code)
    hold(call.shop, user_id, kindOf(kind))
    return new Done('兑换成功，卡片已放入卡包')
  },
  'card.card/useHit': (call) => {
    needUser(call)
    const own = cardsOf(call)
    const rows = cards(call.shop).uses.filter(
      ({ card }) => own.includes(card) && String(card.card_id) === call.params.card_id,
    )
    return pageOf(
      rows.map(({ card: _, ...use }) => use),
      { ...call.params, listRow: call.params.list_rows },
    )
  },
}

/** A card of any customer, for somebody who works for a merchant. */
const shownCard = (call: Call) => {
  needPost(call)
  const card = cards(call.shop).held.find(({ id }) => String(id) === call.params.card_user_id)
  if (!card) throw new Refusal('没有找到这张卡片')
  return card
}

const openShowing = ({ shop, params }: Call) => {
  const showing = cards(shop).showings.find(({ index }) => index === params.index)
  if (!showing) throw new Refusal('请让顾客重新出示核销码')
  if (showing.used) throw new Refusal(`该核销码已核销 ${showing.used} 次，请让顾客重新出示`)
  const count = Number(params.hx_num)
  if (!Number.isInteger(count) || count < 1) throw new Refusal('请填写核销次数')
  if (count > showing.card.number) throw new Refusal(`剩余次数不足，还剩 ${showing.card.number} 次`)
  return { showing, count }
}

const writingOff: Routes = {
  'card.card/hxDetail': (call) => {
    const card = shownCard(call)
    const current = cards(call.shop)
      .showings.filter((one) => one.card === card && !one.used)
      .at(-1)
    const kind = kindOf(card.card_id)
    const { name, alias_title, motif, tone } = classOf(kind)
    const holder = call.shop.users.find(({ user_id }) => user_id === card.user_id)
    return {
      index: (current ?? showCode(call.shop, card)).index,
      card_id: card.card_id,
      number: card.number,
      avatarUrl: holder?.avatarUrl,
      nickName: holder?.nickName,
      mobile: holder?.mobile,
      class_name: name,
      alias_title,
      title: kind.title,
      image: face(motif, tone),
    }
  },
  'card.card/cardStore': (call) => {
    const post = needPost(call)
    const { merchants } = classOf(kindOf(call.params.card_id))
    if (!merchants.includes(post.bus_id)) return []
    return storesInSight(call, post).map(({ id, name }) => ({ id, name }))
  },
  'card.card/inputNumber': (call) => {
    needPost(call)
    openShowing(call)
    return null
  },
  'card.card/hx': (call) => {
    const post = needRedeemer(call)
    const { showing, count } = openShowing(call)
    const { merchants } = classOf(kindOf(showing.card.card_id))
    if (!merchants.includes(post.bus_id)) throw new Refusal('这张卡不能在您的门店使用')
    const store = storesInSight(call, post).find(({ id }) => String(id) === call.params.store_id)
    if (!store) throw new Refusal('请选择门店')
    showing.used = count
    showing.card.number -= count
    const [bus_name, store_name] = store.name.split('·')
    cards(call.shop).uses.unshift({
      card: showing.card,
      bus_name,
      store_name,
      check_time: now(),
      hx_number: count,
      have_number: showing.card.number,
    })
    return new Done('核销成功')
  },
}

const posters: Routes = {
  'card.card/poster': (call) =>
    drawPoster(call, {
      pictures: CLASSES.map(({ motif, tone }) => picture(motif, { tone })),
      title: '一张次卡',
      price: '家门口的好店轮着去',
      page: `pages/subPages/card/index?scene=${encodeURIComponent(`a=${needUser(call).user_id}`)}`,
      entry: ['card', `a=${needUser(call).user_id}`],
    }),
  'card.card/orderPoster': (call) => {
    const { card_id: card = '', free_id: free = '', from = '' } = call.params
    const { motif, tone, name, id } = card
      ? classOf(kindOf(card))
      : (CLASSES.find(({ id }) => String(id) === call.params.card_class_id) ?? CLASSES[0])
    const keys = `s=${id}&c=${card}&f=${free}&m=${from === 'free' ? 1 : 0}&a=${needUser(call).user_id}`
    return drawPoster(call, {
      pictures: [picture(motif, { tone })],
      title: name,
      price: '越用越划算',
      page: `pages/subPages/card/createOrder?scene=${encodeURIComponent(keys)}`,
      entry: ['cardCreateOrder', keys],
    })
  },
}

/** Multi-use cards: bought, shown and written off. */
export default {
  routes: { ...buying, ...using, ...writingOff, ...posters },
  compose({ userDetails }) {
    userDetails.push((call) => {
      const { length: card_count } = cardsOf(call)
      return { userInfo: { card_count, card_is_true: card_count ? 1 : 0 } }
    })
  },
  history(shop) {
    const [{ user_id, nickName: user_name, mobile }] = shop.users
    cards(shop).buyers.set(user_id, { user_name, mobile })
    // Merchant, what is left of the card, uses so far, and days between them.
    const bought: [card: number, merchant: number, left: number, uses: number, every: number][] = [
      [31, 5, 3, 2, 26],
      [11, 2, 6, 4, 1.9],
      // The first ones were taken from an earlier card.
      [21, 9, 14, 26, 5.3],
    ]
    for (const [id, merchant, left, count, every] of bought) {
      const kind = kindOf(id)
      const card = hold(shop, user_id, kind, left)
      const paid = now() - Math.round((count * every + 2) * DAY)
      createSale(shop, {
        user_id,
        bus_id: sellerOf(kind),
        price: cents(kind.unit_price),
        title: `购买次卡：${kind.title}`,
        pay_type: 'wechat',
        created: paid,
        paid,
      })
      const stores = acceptingStores(shop, [merchant])
      const past = Array.from({ length: count }, (_, place) => {
        const [bus_name, store_name] = stores[place % 3 ? 0 : 1].name.split('·')
        const day = dayOf(now() - Math.round((place * every + 1.2) * DAY))
        const check_time = day + (10 + ((place * 5) % 9)) * HOUR + ((place * 1117 + 433) % HOUR)
        return {
          card,
          bus_name,
          store_name,
          check_time,
          hx_number: 1,
          have_number: (left + place) % kind.number,
        }
      })
      cards(shop).uses.push(...past)
    }
  },
} satisfies Theme

import { DAY, dayText, HOUR, now, timeText } from '../clock.ts'
import { payFor } from '../payments.ts'
import { picture } from '../pictures.ts'
import { cents, currentGoods } from '../prices.ts'
import {
  activityCards,
  bookCards,
  isValid,
  lastDay,
  sellCard,
  type CardKind,
  type SoldCard,
} from '../records/activityCards.ts'
import { giveBack } from '../records/deals.ts'
import { isReviewed } from '../records/operator.ts'
import type { Sale } from '../records/otherSales.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'

const findKind = (shop: Shop, wanted: unknown) => {
  const kind = activityCards(shop).kinds.find(({ id }) => String(id) === String(wanted))
  if (!kind) throw new Refusal('卡片不存在或已下架', 2)
  return kind
}

/** A sentence that is never the same for long. */
const restOf = (perHour: number) => `本场仅剩 ${Math.ceil((1 - (now() % HOUR) / HOUR) * perHour)} 张`

const kindRecord = (shop: Shop, { covers: _, sold: __, perHour: ___, bus_id, ...kind }: CardKind) => {
  const { name, logo } = shop.businesses.find(({ id }) => id === bus_id) ?? { name: '', logo: '' }
  return { ...kind, server_name: name, server_logo: logo }
}

const offerRecord = (shop: Shop, kind: CardKind) => ({
  ...kindRecord(shop, kind),
  ...(kind.perHour && { is_member_text: restOf(kind.perHour) }),
})

const stateLabel = (card: SoldCard) => {
  if (card.status !== 2) return '去激活'
  return isValid(card) ? `可用至 ${lastDay(card)}` : '已过期'
}

const heldRecord = (shop: Shop, card: SoldCard) => {
  const { id: activity_cid, ...kind } = kindRecord(shop, findKind(shop, card.kind))
  return {
    ...kind,
    id: card.id,
    activity_cid,
    card_no: card.card_no,
    status: card.status,
    status_label: stateLabel(card),
    valid_time_start: card.activated ? dayText(card.activated) : '',
    valid_time_end: card.activated ? lastDay(card) : '',
  }
}

const orderRecord = (shop: Shop, card: SoldCard) => {
  const { server_name, server_logo, card_title, card_image, is_member_text } = kindRecord(
    shop,
    findKind(shop, card.kind),
  )
  const isPaid = card.order_status === 30
  const isFree = isPaid && card.status === 0 && card.is_has_refund === 0
  return {
    server_name,
    server_logo,
    card_title,
    card_image,
    is_member_text,
    id: card.id,
    create_time: timeText(card.bought),
    order_status: card.order_status,
    is_has_refund: card.is_has_refund,
    refund_reject_reason: card.refund_reject_reason,
    status: card.status,
    pay_money: card.price,
    refund_status: isFree ? 1 : 0,
    is_view: isPaid && card.is_has_refund !== 1 ? 1 : 0,
  }
}

/** Nobody has used it: the money goes back, and the card can be sold again. */
const decide = (shop: Shop, card: SoldCard) => {
  if (card.is_has_refund !== 1 || !isReviewed(card.refund_asked)) return
  const kind = findKind(shop, card.kind)
  const amount = cents(card.price)
  if (card.sale) giveBack(shop, card.sale, `活动卡退款：${kind.card_title}`, { amount })
  card.is_has_refund = 2
  card.order_status = 31
  kind.item_num += 1
  kind.sold -= 1
}

const heldBy = ({ shop, user }: Call) =>
  activityCards(shop)
    .cards.filter(({ holder }) => user && holder === user.user_id)
    .reverse()

const findCard = (call: Call, side: 'holder' | 'buyer', wanted = call.params.id) => {
  const { user_id } = needUser(call)
  const card = activityCards(call.shop).cards.find(
    (one) => String(one.id) === wanted && one[side] === user_id,
  )
  if (!card) throw new Refusal('卡片不存在', 2)
  return card
}

const buy = once((call) => {
  const { shop, params } = call
  const { user_id } = needUser(call)
  const kind = findKind(shop, params.card_id)
  const count = Number(params.number)
  const most = kind.purchase_limit < 0 ? kind.item_num : Math.min(kind.item_num, kind.purchase_limit)
  if (!(Number.isInteger(count) && count > 0 && count <= most)) throw new Refusal('购买数量超出限制')
  const price = cents(kind.card_price) * count
  const title = `购买活动卡：${kind.card_title}`
  const handOut = (sale: Sale) => {
    if (kind.item_num < count) throw new Refusal('卡片已售完')
    kind.item_num -= count
    kind.sold += count
    for (let one = 0; one < count; one += 1) sellCard(activityCards(shop).cards, kind, user_id, { sale })
  }
  return payFor(call, price, title, handOut, { bus_id: kind.bus_id })
})

const banner = (motif: string, text: string, tone: number, link: string, height = 280) => ({
  image_url: picture(motif, { width: 750, height, tone, text, banner: true }),
  link,
})

const isIdCard = (text = '') => /^\d{17}[\dX]$/i.test(text)

/** Prepaid cards: sold one by one, bound by number and password, activated for one person. */
export default {
  routes: {
    'goods/bannerHotel': ({ params }) =>
      params.type === 'card'
        ? [
            banner('🏮', '一张卡，走遍江南', 20, 'pages/subPages/activeCard/goodCardDetail?id=407'),
            banner('⛵', '游船卡 19.9 元', 200, 'pages/subPages/activeCard/goodCardDetail?id=403'),
            banner('🎁', '卡片可以转赠亲友', 340, ''),
          ]
        : [
            banner('🏨', '推窗是湖，出门是山', 205, '', 460),
            banner('🛏️', '睡到自然醒，再去湖边走走', 260, '', 460),
          ],
    'activityCard/list': ({ shop, params }) => {
      const { kinds } = activityCards(shop)
      const offered = kinds.filter(({ bus_id: id }) => !params.bus_id || String(id) === params.bus_id)
      const rows = params.type === '1' ? [...offered].sort((one, other) => other.sold - one.sold) : offered
      return pageOf(
        rows.map((kind) => offerRecord(shop, kind)),
        { ...params, listRow: params.list_rows },
      )
    },
    'activityCard/detail': ({ shop, params }) => offerRecord(shop, findKind(shop, params.id)),
    'activityCard/getUseCardGoodsId': ({ shop, params }) => {
      const { covers } = findKind(shop, params.activity_cid)
      const covered = shop.goods.filter(({ goods }) => Number(goods.goods_id) in covers)
      const rows = covered.map((listing) => {
        const goods = currentGoods(listing)
        const { goods_id, goods_name, goods_image: image, goods_price: line_price, goods_sales } = goods
        return { goods_id, goods_name, image, line_price, goods_sales, price: covers[Number(goods_id)] }
      })
      return pageOf(rows, { ...params, listRow: params.list_rows })
    },
    'activityCard/buyCard': buy,
    'activityCard/myCardList': (call) =>
      pageOf(
        heldBy(call).map((card) => heldRecord(call.shop, card)),
        { ...call.params, listRow: call.params.list_rows },
      ),
    'activityCard/cardDetail': (call) => heldRecord(call.shop, findCard(call, 'holder')),
    'activityCard/viewCardUserInfo': (call) => findCard(call, 'holder').person,
    'activityCard/orderList': (call) => {
      const { user_id } = needUser(call)
      const rows = activityCards(call.shop).cards.filter(({ buyer }) => buyer === user_id)
      rows.sort((one, other) => other.bought - one.bought || other.id - one.id)
      return pageOf(
        rows.map((card) => orderRecord(call.shop, card)),
        { ...call.params, listRow: call.params.list_rows },
      )
    },
    'activityCard/viewCardPwd': (call) => {
      const { card_no, password } = findCard(call, 'buyer')
      return { card_no, password }
    },
    'activityCard/refundApply': once((call) => {
      const card = findCard(call, 'buyer', call.params.card_id)
      if (!orderRecord(call.shop, card).refund_status) throw new Refusal('该卡片不能退款')
      if (cents(call.params.refund_amount) !== cents(card.price)) throw new Refusal('退款金额有误')
      card.is_has_refund = 1
      card.refund_asked = now()
      return new Done('退款申请已提交，审核后原路退回')
    }),
    'activityCard/exchangeCard': (call) => {
      const { user_id } = needUser(call)
      const { card_no, password } = call.params
      const card = activityCards(call.shop).cards.find(
        (one) => one.card_no === card_no && one.password === password,
      )
      if (!card || card.order_status !== 30) throw new Refusal('卡号或密码不正确')
      if (card.status) throw new Refusal('该卡片已被绑定')
      if (card.is_has_refund === 1) throw new Refusal('该卡片正在退款')
      card.status = 1
      card.holder = user_id
      return new Done('添加成功')
    },
    'activityCard/activeCard': (call) => {
      const card = findCard(call, 'holder')
      const { name, id_card, phone = '' } = call.params
      if (card.status === 2) throw new Refusal('该卡片已激活')
      if (!isIdCard(id_card)) throw new Refusal('身份证号格式不正确')
      card.status = 2
      card.activated = now()
      card.person = { name, id_card, phone }
      return new Done('激活成功')
    },
    /** The cards with which the person can pay for these goods. */
    'activityCard/cardSelectList': (call) => {
      needUser(call)
      const rows = heldBy(call)
        .reverse()
        .flatMap((card) => {
          const { covers } = findKind(call.shop, card.kind)
          const discount_price = covers[Number(call.params.goods_id)]
          if (!isValid(card) || !discount_price) return []
          return { ...heldRecord(call.shop, card), ...card.person, discount_price }
        })
      return pageOf(rows, { ...call.params, listRow: call.params.list_rows })
    },
  },
  pass: (shop) => activityCards(shop).cards.forEach((card) => decide(shop, card)),
  history(shop) {
    const { kinds, cards } = activityCards(shop)
    const { user_id } = shop.users[0]
    const kind = (wanted: number) => findKind(shop, wanted)
    const ago = (days: number) => ({ bought: now() - days * DAY })
    const own = { status: 1, holder: user_id }
    sellCard(cards, kind(301), user_id, { ...ago(2), ...own })
    sellCard(cards, kind(403), user_id, ago(1))
    sellCard(cards, kind(901), user_id, { ...ago(3), is_has_refund: 1, refund_asked: now() })
    sellCard(cards, kind(405), user_id, {
      ...ago(9),
      is_has_refund: 3,
      refund_reject_reason: '卡片已转赠他人，不能退款',
    })
    sellCard(cards, kind(101), user_id, { ...ago(12), is_has_refund: 2, order_status: 31 })
    sellCard(cards, kind(302), user_id, { ...ago(15), order_status: 21 })
    // Enough of them for a second page.
    for (const [index, one] of kinds.slice(7).entries()) {
      sellCard(cards, one, user_id, { ...ago(30 + index * 6), order_status: index % 2 ? 30 : 20 })
    }
    bookCards(shop)
  },
} satisfies Theme

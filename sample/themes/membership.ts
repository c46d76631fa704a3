import { isOnSale, isSold } from '../records/goods.ts'
import { createUserCoupon, hasHad } from '../records/coupons.ts'
import { cardSale, rewardSellers } from '../records/dealers.ts'
import {
  CARD_NAMES,
  cardIn,
  CLUB_CARD,
  endText,
  giftPacks,
  joinMembers,
  leaveMembers,
  markMembers,
  memberCards,
  memberCoupons,
  membershipOf,
  poster,
  travelRights,
} from '../records/membership.ts'
import { menuEntry } from '../records/userMenu.ts'
import { payFor } from '../payments.ts'
import { picture } from '../pictures.ts'
import { cents, currentGoods, money } from '../prices.ts'
import { keptOf } from '../records/orders.ts'
import { changePoints } from '../records/purse.ts'
import type { User } from '../records/user.ts'
import type { Shop } from '../shop.ts'
import { approveMember } from './dealerApplications.ts'
import { Done, needUser, once, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

const CODES: Record<string, number> = { SHIGUANG2026: 1, FAMILY2026: 3 }
const usedCodes = themeMemory(() => new Set<string>())

/** What the member prices have taken off all that somebody has bought since then, and kept. */
const savedBy = ({ orders }: Shop, user: User | undefined, since: number) =>
  money(
    orders
      .filter(({ paid, closed, user_id: id }) => paid >= since && !closed && id === user?.user_id)
      .reduce((sum, order) => {
        const [kept, back = 0] = [keptOf(order), order.returned]
        return sum + Math.round((cents(order.member_saving) * kept) / (kept + back || 1))
      }, 0),
  )

const memberOf = (call: Call) => {
  const { user } = call
  const held = membershipOf(call.shop, user)
  return {
    is_member: held ? 1 : 0,
    is_renew: held ? 1 : 0,
    card_coupon_price: held ? savedBy(call.shop, user, held.since) : '0.00',
    card_number: held?.card_number ?? '',
    card_end_time: held ? endText(held) : '',
    nickName: user?.nickName ?? '',
    avatarUrl: user?.avatarUrl ?? '',
    mobile: user?.mobile || '0',
  }
}

const SETTING = {
  image_first: [],
  image_second: [],
  image_third: [],
  card_title: CLUB_CARD,
  price_min: memberCards[0].card_price,
  number: 12_806,
  cost: '860.00',
  is_cdkey: '1',
  buy_card_type: '1',
}

const goodsFor = ({ shop }: Call, kind: 'is_member_price' | 'member_exclusive') =>
  shop.goods
    .filter((listing) => isOnSale(listing) && Number(listing.goods[kind]) === 1)
    .map((listing) => currentGoods(listing))

const couponsFor = (call: Call) =>
  memberCoupons.map((coupon) => ({
    ...coupon,
    is_receive: hasHad(call.shop, call.user, coupon.coupon_id) ? 1 : 0,
  }))

/** For a coupon of the members; nothing for any other. */
export const takeMemberCoupon = (call: Call) => {
  const found = couponsFor(call).find(({ coupon_id: id }) => String(id) === call.params.coupon_id)
  if (!found) return undefined
  const user = needUser(call)
  if (!membershipOf(call.shop, user)) throw new Refusal('请先开通会员再领取')
  if (found.is_receive) throw new Refusal('您已领取过该优惠券')
  const { coupon_id, name, coupon_type, discount, rule, rule_min_money, integral } = found
  if (integral) changePoints(call.shop, user, -integral, `兑换“${name}”`)
  const isDrawn = coupon_type === 40
  call.shop.userCoupons.unshift(
    createUserCoupon(user, {
      coupon_id,
      name,
      discount,
      rule,
      rule_min_money,
      coupon_type: isDrawn ? 10 : coupon_type,
      reduce_price: isDrawn ? '8.80' : found.reduce_price,
    }),
  )
  return new Done('领取成功，已放入您的优惠券')
}

/** A card that is bought alone, not with goods. */
export const buyCard = once((call) => {
  const card = memberCards.find(({ card_id: id }) => String(id) === call.params.memberCard)
  if (!card) throw new Refusal('会员卡不存在')
  const buyer = needUser(call)
  const price = cents(card.card_price)
  return payFor(call, price, `开通${card.card_title}`, () => {
    joinMembers(call.shop, buyer.user_id, Number(card.card_id))
    rewardSellers(call.shop, buyer, call.params.userDeaerID, [cardSale(price)])
    approveMember(call)
  })
})

const rightsOf = (call: Call) => {
  const held = membershipOf(call.shop, call.user)
  return travelRights.map((right, place) => ({
    ...right,
    status: Boolean(held?.owned.includes(right.card_id)),
    card_price: memberCards.find(({ card_id: id }) => id === right.card_id)?.card_price,
    member_info: place ? null : poster,
  }))
}

const validityOf = (cardId: number) => {
  const { card_title, card_type, card_time_date } = memberCards.find(({ card_id: id }) => id === cardId)!
  return { card_title, card_type, card_time_date }
}

const giftRows = ({ shop }: Call) =>
  giftPacks(shop)
    .filter(({ listing }) => isSold(listing))
    .map(({ cardId, listing: { goods } }) => ({
      ...goods,
      ...validityOf(cardId),
      ...(cardId === 2 && { coupon_name: '下午茶折扣券', coupon_number: 4 }),
      card_content: '<p>· 付款后会员卡立即生效，礼品 48 小时内发出。</p><p>· 礼品拆封后不支持退换。</p>',
    }))

export default {
  routes: {
    'member.Member/MemberInfo': (call) => ({
      memberInfo: memberOf(call),
      memberSet: SETTING,
      goodsList: goodsFor(call, 'is_member_price').slice(0, 4),
      member_exclusive: goodsFor(call, 'member_exclusive').slice(0, 4),
      couponList: couponsFor(call).slice(0, 4),
    }),
    'member.Member/getMemberGoodsList': (call) => {
      const { goods_type, listRows: listRow = '10' } = call.params
      if (goods_type === '2') return { ...pageOf(giftRows(call), call.params), image_third: [] }
      const kind = goods_type === '3' ? 'member_exclusive' : 'is_member_price'
      return pageOf(goodsFor(call, kind), { ...call.params, listRow })
    },
    'member.Member/getCoupon': (call) =>
      pageOf(couponsFor(call), { ...call.params, listRow: call.params.listRows }),
    'member.Member/getCard': (call) => ({
      cardList: memberCards,
      memberInfo: memberOf(call),
      memberSet: SETTING,
    }),
    'member.Member/cdKeyUse': (call) => {
      const { user_id } = needUser(call)
      const code = (call.params.cdKey ?? '').trim().toUpperCase()
      if (!code) throw new Refusal('请输入兑换码')
      if (!CODES[code]) throw new Refusal('兑换码不存在')
      if (usedCodes(call.shop).has(code)) throw new Refusal('兑换码已被使用')
      usedCodes(call.shop).add(code)
      joinMembers(call.shop, user_id, CODES[code])
      return new Done('会员卡激活成功')
    },
    'TravelRights/lists': rightsOf,
    'user.index/memberData': (call) => {
      const held = membershipOf(call.shop, needUser(call))
      const next = held?.owned.filter((id) => id !== held.card_id).map((id) => CARD_NAMES[id - 1])
      return (
        held && {
          card_mode_remark: [validityOf(held.card_id).card_title, ...new Set(next)].join('，随后 '),
          card_number: held.card_number,
          card_end_time: endText(held),
        }
      )
    },
    'setting/memberBanner': () => ({
      list: [
        {
          image: picture('🎟️', { width: 690, height: 260, tone: 28, text: '会员专享券', banner: true }),
          type: 1,
          url: 'pages/subPages/member/goods_coupon/goods_coupon?PageType=coupon',
        },
        {
          image: picture('🎂', {
            width: 690,
            height: 260,
            tone: 330,
            text: '生日那天，我们记得',
            banner: true,
          }),
          type: 2,
          url: 'api/member.Member/birthday',
        },
      ],
    }),
    'member.Member/birthday': ({ origin = '' }) => ({
      url: origin + picture('🎂', { height: 1300, text: '生日快乐' }),
    }),
  },
  pass: markMembers,
  compose(shop) {
    shop.onPaid.push(({ user_id, asked, card_price, lines, order_id, paid }) => {
      // One that was ticked along stays when the goods go back; a gift pack's goes with them.
      if (card_price) joinMembers(shop, user_id, Number(asked.memberCard), { paid })
      for (const line of lines) {
        const card = cardIn(shop, line.goods_id)
        for (let piece = 0; card && piece < line.count; piece += 1)
          joinMembers(shop, user_id, card, { paid, order_id })
      }
    })
    shop.onReturned.push((order) => leaveMembers(shop, order))
    shop.userMenu.push(
      menuEntry(18, 'memberGoods', '🎁', '入会礼', 'pages/subPages/member/member_goods/member_goods'),
      menuEntry(19, 'travelCard', '🛶', '旅行权益卡', 'pages/subPages/member/active/vip_detail2'),
    )
    shop.goods.push(...giftPacks(shop).map(({ listing }) => listing))
  },
} satisfies Theme

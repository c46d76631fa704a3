import { minuteText, now } from '../clock.ts'
import { payFor } from '../payments.ts'
import { qrCode } from '../qrCodes.ts'
import { picture } from '../pictures.ts'
import { chip, hubTabs, sponsorsOf } from '../records/campaigns.ts'
import { FRIENDS, type Friend } from '../records/friends.ts'
import { isOnSale } from '../records/goods.ts'
import {
  countOf,
  currentDraw,
  hasPeriods,
  isForMembersToo,
  lotteries,
  memberCode,
  peopleOf,
  stateOf,
  ticketFor,
  valueOf,
  type Draw,
  type Lottery,
} from '../records/lotteries.ts'
import { memberPrice, memberSaving, membershipOf } from '../records/membership.ts'
import { prizes, sealedCode, unseal, wonPrize } from '../records/prizes.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { drawPoster } from './posters.ts'

/** What each friend brings, and how many somebody can have. */
const CODES = { others: { each: 1, most: 5 }, members: { each: 2, most: 10 } }

const photo = ({ motif }: Lottery) => [
  { file_path: picture(motif, { width: 750, height: 420, banner: true }) },
]
const square = ({ motif }: Lottery) => [{ file_path: picture(motif, { width: 750, height: 750 }) }]

const find = ({ shop, params }: Call) => {
  const lottery = lotteries(shop).find(({ id }) => String(id) === params.luck_id)
  if (!lottery) throw new Refusal('没有找到这个抽奖活动')
  return lottery
}

/** Of the period that was asked for. */
const findDraw = ({ shop, params }: Call, lottery: Lottery) => {
  if (!hasPeriods(lottery)) return lottery.draws[0]
  return (
    lottery.draws.find(({ id }) => String(id) === params.period_id) ??
    (params.period_id ? lottery.draws.at(-1)! : currentDraw(shop, lottery))
  )
}

const isOf =
  (user?: { user_id: number }) =>
  ({ friend }: { friend: Friend }) =>
    friend.user_id === user?.user_id

const prizeRows = ({ shop }: Call, { id, prizes: all }: Lottery) =>
  all.map(({ name, motif, price, num, bus_id, forMembers }, place) => {
    const merchant = shop.businesses.find((one) => one.id === bus_id)!
    const { name: business_name, describe, logo } = merchant
    return {
      prize_id: id * 10 + place,
      prize_title: name,
      cover: [{ file_path: picture(motif) }],
      price,
      num,
      is_vip: forMembers ? 1 : 0,
      business_name,
      business_id: bus_id,
      business: { name: business_name, describe, logo: { file_path: logo } },
    }
  })

/** Whoever has been shown the operator's account counts as a follower when he looks again. */
const followers = new WeakMap<Lottery, Set<number>>()
const mustFollow = (lottery: Lottery, id?: number) => {
  if (!lottery.isForFollowers || !id) return false
  const known = followers.get(lottery) ?? new Set()
  followers.set(lottery, known)
  const isNew = !known.has(id)
  known.add(id)
  return isNew
}

const base = (call: Call, lottery: Lottery) => ({
  luck_id: lottery.id,
  luck_title: lottery.title,
  luck_tag: lottery.tag,
  luck_mode: lottery.mode,
  luck_price: valueOf(lottery),
  luck_count: countOf(lottery),
  luck_begin_number: lottery.need,
  image: photo(lottery),
  image_img: square(lottery),
  prize: prizeRows(call, lottery),
})

/** Members pay less for them. */
const offered = ({ shop }: Call) =>
  shop.goods
    .filter((listing) => isOnSale(listing) && memberSaving(listing))
    .slice(0, 2)
    .map(({ goods, more }) => ({
      goods_id: goods.goods_id,
      goods: {
        goods_name: goods.goods_name,
        image: [{ file_path: String(goods.goods_image) }],
        goods_price: goods.goods_price,
        line_price: goods.line_price,
        member_price: memberPrice({ goods, more }, goods.goods_price),
        savings_price: (Number(goods.line_price) - Number(goods.goods_price)).toFixed(2),
      },
    }))

const detail = (call: Call) => {
  const { shop, user } = call
  const lottery = find(call)
  const draw = findDraw(call, lottery)
  const state = stateOf(shop, lottery, draw)
  const own = draw.tickets.filter(isOf(user))
  const winners = draw.winners.map(({ code, friend }) => ({ ...friend, luck_code: code }))
  const people = peopleOf(draw)
  return {
    ...base(call, lottery),
    luck_is_see: 1,
    luck_like: 1286,
    luck_begin_time: minuteText(draw.end),
    enjoyed_num: people.length,
    hand_text: '直播间里手动开奖',
    luck_state: state,
    luck_start_time: draw.start,
    luck_end_time: draw.end,
    luck_before_start_time: 0,
    periods: hasPeriods(lottery)
      ? lottery.draws.map((one) => ({
          luck_period_id: one.id,
          period_state: stateOf(shop, lottery, one),
          start_time: one.start * 1000,
          lottery_time: one.end * 1000,
        }))
      : '',
    code: state === 1 ? winners : own.map(({ code }) => ({ luck_code: code })),
    my_luck_code: draw.winners.find(isOf(user))?.code ?? '',
    get_code_note: people
      .slice(0, 4)
      .map(({ avatarUrl, nickName }) => ({ avatarUrl, note: `${nickName} 刚刚拿到了抽奖码` })),
    goods: offered(call),
    user: { user: people.slice(0, 8).map(({ avatarUrl }) => ({ avatarUrl })), count: people.length },
    luck_fission: lottery.isShared ? 1 : 0,
    luck_give_number: CODES.others.each,
    luck_code_max: CODES.others.most,
    luck_vip_right: isForMembersToo(lottery) ? 1 : 0,
    luck_vip_invite: CODES.members.each,
    luck_vip_invite_max: CODES.members.most,
    is_vip: membershipOf(shop, user) ? 1 : '',
    is_pay: lottery.price ? 1 : 0,
    luck_crowd: lottery.isLocal ? 3 : 1,
    is_subscribe: mustFollow(lottery, user?.user_id) ? 20 : 10,
    subscribe_start: user && draw.reminded.has(user.user_id) ? 1 : 0,
    luck_rule: '1. 每人可以参与一次，邀请好友能得到更多抽奖码。\n2. 开奖后请在有效期内到店领取奖品。',
    luck_explain:
      '<p>奖品由本地商家提供，开奖结果以本页公布的中奖名单为准。</p><p>中奖后到门店出示二维码即可领取。</p>',
    community: lottery.isShared
      ? {
          headimg: [{ file_path: qrCode('shiguang-luck') }],
          title: '抽奖粉丝群',
          des: '开奖前一小时提醒，不错过好运气',
        }
      : '',
  }
}

const join = (call: Call) => {
  const user = needUser(call)
  const lottery = find(call)
  const draw = findDraw(call, lottery)
  const needPlace = () => {
    if (stateOf(call.shop, lottery, draw) !== 2) throw new Refusal('现在不能参与这期抽奖')
    if (draw.tickets.some(isOf(user))) throw new Refusal('您已经参与过了')
  }
  needPlace()
  if (lottery.isLocal && !call.params.lat) throw new Refusal('仅限本地用户参与')
  // While somebody pays, others may take the last places.
  const enter = () => {
    needPlace()
    draw.tickets.push(ticketFor(user))
  }
  return { lottery, enter }
}

/** The lottery's prizes that this person has won, in every period or in the one that was asked for. */
const wonIn = ({ shop, user, params }: Call, lottery: Lottery) =>
  lottery.draws
    .filter((draw) => !params.period_id || !draw.id || String(draw.id) === params.period_id)
    .filter((draw) => stateOf(shop, lottery, draw) === 1)
    .flatMap((draw) =>
      draw.winners
        .filter(isOf(user))
        .flatMap(({ code }) => [code, memberCode(code)])
        .flatMap((code, place) => {
          const prize = prizes(shop).find((one) => one.id === code)
          return prize
            ? [{ prize, keys: { a: lottery.id, b: code, c: lottery.id * 100 + place, p: draw.id } }]
            : []
        }),
    )

const prizeDetail = (call: Call) => {
  needUser(call)
  const lottery = find(call)
  const won = wonIn(call, lottery)
  if (call.params.type) {
    return {
      detail: {
        cover: photo(lottery)[0].file_path,
        tips: lottery.tag,
        title: lottery.title,
        price: valueOf(lottery),
      },
      prize: won.map(({ prize, keys }) => wonPrize(prize, keys)),
    }
  }
  return {
    luck_detail: { ...base(call, lottery), luck_begin_time: minuteText(lottery.draws[0].end) },
    qrcode: won.map(({ prize, keys }) => ({
      qrcode: qrCode(unseal(sealedCode(keys))),
      prize_title: prize.name,
      is_get: prize.isUsed ? 1 : 2,
      is_no: 1,
    })),
    hit_detail: {
      hit: won.map(({ prize }, place) => ({
        prize_title: prize.name,
        business_id: prize.bus_id,
        prize_id: lottery.id * 10 + place,
        is_get: prize.isUsed ? 1 : 2,
      })),
    },
  }
}

const LOTTERY = 'pages/subPages/drawlotter'

/** The one that runs, but for a winner the one whose prize still waits for him. */
const drawFor = ({ shop, user }: Call, lottery: Lottery) => {
  const current = currentDraw(shop, lottery)
  const waiting = prizes(shop).filter(({ isUsed, end_time: end }) => !isUsed && !(end && end < now()))
  const hasPrize = ({ winners }: Draw) =>
    winners.filter(isOf(user)).some(({ code }) => waiting.some(({ id }) => id === code))
  return lottery.draws.find(hasPrize) ?? current
}

const hubItem = (call: Call, lottery: Lottery) => {
  const { shop, user } = call
  const { id, title, tag } = lottery
  const draw = drawFor(call, lottery)
  const state = stateOf(shop, lottery, draw)
  const query = `luck_id=${id}${draw.id ? `&period_id=${draw.id}` : ''}`
  const chips = [chip('已开奖', 'over'), chip('抽奖中', 'open'), chip('未开始', 'over')]
  const hasWon = draw.winners.some(isOf(user))
  return {
    to_path: `${LOTTERY}/index/index?${query}`,
    type: 1,
    cover: picture(lottery.motif),
    tips: tag,
    title,
    price: valueOf(lottery),
    sub_title: `共${countOf(lottery)}份奖品`,
    num: state === 3 ? '' : `${peopleOf(draw).length}人参与`,
    status_text: [hasWon ? chip('已中奖', 'won') : chips[state - 1]],
    stores: sponsorsOf(
      call,
      lottery.prizes.map(({ bus_id }) => bus_id),
    ),
  }
}

/** Lotteries of the city's merchants. */
export default {
  routes: {
    'luck.luck/LuckDetail': detail,
    'luck.luck/EnjoyLuck': (call) => {
      const { lottery, enter } = join(call)
      if (lottery.price) throw new Refusal('请先支付，再参与抽奖')
      enter()
      return new Done('参与抽奖成功', lottery.isShared ? 2 : 1)
    },
    'luck.luck/payCode': once((call) => {
      const { lottery, enter } = join(call)
      return payFor(call, lottery.price, `参与抽奖：${lottery.title}`, enter)
    }),
    'luck.luck/shareLuck': (call) => {
      const { user_id: guest } = needUser(call)
      const { shop, params } = call
      const lottery = find(call)
      const draw = findDraw(call, lottery)
      const inviter = [...shop.users, ...FRIENDS].find(
        ({ user_id: id }) => String(id) === params.main_user_id,
      )
      const own = draw.tickets.filter(isOf(inviter))
      const isKnown = own.some((ticket) => ticket.guest === guest)
      if (!lottery.isShared || !inviter || !own.length || inviter.user_id === guest || isKnown) return null
      const isMember = isForMembersToo(lottery) && membershipOf(shop, inviter)
      const { each, most } = isMember ? CODES.members : CODES.others
      const count = stateOf(shop, lottery, draw) === 2 ? Math.min(each, most - own.length) : 0
      for (let code = 0; code < count; code += 1) draw.tickets.push({ ...ticketFor(inviter), guest })
      return null
    },
    'wxapp.formid/save': (call) => {
      const { user_id } = needUser(call)
      const { luck_id, main_id } = call.params
      const lottery = lotteries(call.shop).find(({ id, draws }) =>
        main_id ? draws.some((draw) => String(draw.id) === main_id) : String(id) === luck_id,
      )
      const draw = lottery?.draws.find(({ id }) => !main_id || String(id) === main_id)
      if (!draw) throw new Refusal('没有找到这个抽奖活动')
      draw.reminded.add(user_id)
      return new Done('订阅成功')
    },
    'luck.luck/prizeDetail': prizeDetail,
    'luck.luck/review': (call) => {
      const lottery = find(call)
      return {
        ...base(call, lottery),
        join_count: lottery.draws.reduce((sum, draw) => sum + peopleOf(draw).length, 0),
        // One that is drawn once has no earlier periods.
        periods: lottery.draws
          .filter(({ id }) => id)
          .map((draw) => ({
            luck_id: lottery.id,
            luck_period_id: draw.id,
            lottery_time: draw.end,
            period_state: stateOf(call.shop, lottery, draw),
            review_show: 1,
          })),
      }
    },
    'luck.luck/getLuckReviewSet': () => ({
      cover: '',
      bg_color: '#F15D68',
      merchant_icon: '',
      merchant_link: 'pages/subPages/merchant/enter/enter',
    }),
    'luck.luck/getCodeList': (call) => {
      const draw = findDraw(call, find(call))
      const rows = [...draw.tickets]
        .sort((one, other) => other.time - one.time)
        .map(({ code, friend, time }) => ({ ...friend, create_time: minuteText(time), luck_code: code }))
      return { ...pageOf(rows, { ...call.params, listRow: '10' }), number: peopleOf(draw).length }
    },
    'luck.luck/lists': (call) =>
      pageOf(
        lotteries(call.shop).map((lottery) => hubItem(call, lottery)),
        call.params,
      ),
    'luck.luck/getQrcode': (call) => {
      const lottery = find(call)
      const { id, title } = lottery
      const keys = `a=${id}&b=${call.user?.user_id ?? ''}&d=${currentDraw(call.shop, lottery).id || ''}`
      return drawPoster(call, {
        pictures: [square(lottery)[0].file_path],
        title,
        entry: ['drawlotter', keys],
        page: `${LOTTERY}/index/index?scene=${encodeURIComponent(keys)}`,
      })
    },
  },
  compose(shop) {
    hubTabs(shop).push({ key: 'luck', value: '抽奖', api: 'luck.luck/lists', sort: 1 })
  },
  history: (shop) => {
    const { draws } = lotteries(shop).find(({ id }) => id === 33)!
    const [user] = shop.users
    draws[0].tickets.push(ticketFor(user, now() - 90_000), ticketFor(user, now() - 89_000))
  },
} satisfies Theme

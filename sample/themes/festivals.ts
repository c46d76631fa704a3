/*
 * Serves the pages of festivals, each found by the `theme_festival_id` of the call in a list kept
 * per shop. `show` gives the head of the page, `offer` the gift bag or the blessing cards, and
 * `layout` the sections of goods. Which of these have content depends on `hasBag` and
 * `blessing_id`. Requests leave traces: `show` counts views, and `bagOf` remembers who has seen a
 * followers' bag. `compose` has to put the bag among the shop's goods before `bagOf` can find it.
 */
import { DAY, HOUR, now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { currentGoods, saleSlots } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import { blessings, joinedBy } from '../records/blessings.ts'
import { FRIENDS } from '../records/friends.ts'
import { createGoods, isOnSale, type Goods, type Listing } from '../records/goods.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory, type Call, type Theme } from '../theme.ts'

/**
 * Ties the goods that `compose` adds to the lookup in `bagOf`; both have to use the same id.
 */
const GIFT_BAG = 171
const PAGE = 'pages/subPages/makingFestival/index?theme_festival_id='
const BLESSING_PAGE = 'pages/subPages/makingFestival/blessingBag?theme_festival_id='

interface Festival {
  id: number
  name: string
  motif: string
  start_time: number
  end_time: number
  hasBag: boolean
  /** Its bag is for people who follow the operator's account. */
  isForFollowers: boolean
  /**
   * Present where a festival has blessing cards. It selects their figures, lets `offer` answer
   * with the winners and gives `layout` its sections.
   */
  blessing_id?: number
  views: number
}

/**
 * `given` is spread last and so overrides the defaults. The default times count from the moment of
 * creation, not from each request.
 */
const createFestival = (id: number, given: Partial<Festival>): Festival => ({
  id,
  name: '湖滨年货节',
  motif: '🛍️🏮',
  hasBag: true,
  isForFollowers: false,
  views: 23817,
  start_time: now() - DAY,
  end_time: now() + 6 * DAY,
  ...given,
})

const festivals = themeMemory((shop) => {
  // Needs at least one campaign, or the destructuring throws. Festival 32 takes over its id and
  // dates, so the festival and its cards start and end together.
  const [{ blessing_id, start_time, end_time }] = blessings(shop)
  return [
    createFestival(31, {}),
    createFestival(32, {
      name: '新春集福市集',
      motif: '🧧',
      hasBag: false,
      blessing_id,
      start_time,
      end_time,
    }),
    createFestival(33, { name: '粉丝年货专场', isForFollowers: true }),
    createFestival(34, { name: '元宵灯会', motif: '🏮', hasBag: false, start_time: now() + HOUR }),
  ]
})

/** Those of the blessing cards are the festival's own. */
const figures = ({ blessing_id, views }: Festival, shop: Shop) => {
  // A festival without `blessing_id` matches no campaign and falls back to the fixed numbers and
  // its own views.
  const campaign = blessings(shop).find((one) => one.blessing_id === blessing_id)
  return campaign
    ? { number: joinedBy(campaign), forward_num: campaign.forwards, views_num: campaign.looks }
    : { number: 1286, forward_num: 4312, views_num: views }
}

/** Who has been shown the account: the sample takes him for a follower from then on. */
const shown = themeMemory(() => new Set<number | undefined>())

const find = ({ shop, params }: Call) => {
  const festival = festivals(shop).find(({ id }) => String(id) === params.theme_festival_id)
  if (!festival) throw new Refusal('没有找到这个活动')
  return festival
}

const RULES = `1. 礼包内的每件礼品，都可以到标明的店铺领取一次。
2. 购买后 180 天内有效，未使用的礼品可以按价值退款。
3. 每位用户最多购买 3 份。`

/**
 * The last column holds business ids. The order matters: a gift's place gives its `gift_id`, and
 * `bagOf` reads this table by the same place. The prices add up to 100 + 44 + 69 + 88 + 98 = 399,
 * the `line_price` of the bag in `compose`, so change them together.
 */
const GIFTS: [title: string, motif: string, price: string, shops: number[]][] = [
  ['杭帮菜双人餐抵用券', '🍲', '100.00', [1]],
  ['桂花拿铁两杯', '☕', '44.00', [2]],
  ['年宵花一束', '💐', '69.00', [6]],
  ['临安山核桃一斤', '🌰', '88.00', [7]],
  ['剪发一次', '💇', '98.00', [5]],
]

/**
 * Stores come in the order of the shop's businesses, not in that of `ids`, and an id without a
 * business adds nothing.
 */
const storesOf = (shop: Shop, ids: number[]) =>
  shop.businesses.filter(({ id }) => ids.includes(id)).flatMap(({ store }) => store)

const giftsOf = (shop: Shop) =>
  GIFTS.map(([title, motif, price, shops]) => {
    // Plain ids are enough for the goods in `compose`; `bagOf` replaces them with the full stores
    // for its page.
    const store_ids = storesOf(shop, shops).map(({ id }) => id)
    return { title, price, image: [{ file_path: picture(motif) }], store_ids, store_count: store_ids.length }
  })

const show = (call: Call) => {
  const festival = find(call)
  const { id, name, motif, start_time, end_time, blessing_id, isForFollowers } = festival
  // Counted before `figures` reads it, so the answer includes this visit: the first look at
  // festival 31 gives 23818.
  festival.views += 1
  return {
    special_name: name,
    start_time,
    end_time,
    colour: blessing_id ? '#ffe9dc' : '',
    blessing_id,
    activity_map_id: [{ file_path: picture(motif, { width: 750, height: 420, banner: true, text: name }) }],
    music_id: [{ file_path: '/sample/sound.wav' }],
    community: isForFollowers
      ? ''
      : {
          id: 1,
          title: '年货节福利群',
          des: '每晚八点发优惠',
          mobile: '0571-86001000',
          headimg: [{ file_path: picture('🎁') }],
          qrcodeimg: [{ file_path: qrCode('nianhuo') }],
        },
    ...figures(festival, call.shop),
    store: storesOf(call.shop, [1, 2, 6]),
    content:
      '<p>从腊月到元宵，湖边的店铺一起备年货：吃的、用的、送人的，一次买齐。</p><p>每晚八点，还有限时好价。</p>',
    rule: RULES,
    ...(id === 31 && {
      navigation_icon: [{ file_path: picture('🧧', { width: 120, height: 120 }) }],
      navigation_text: '去集福',
      linkurl: { type: '99', path: `${BLESSING_PAGE}32` },
    }),
  }
}

const bagOf = (call: Call) => {
  const { shop, user } = call
  const { isForFollowers } = find(call)
  const followers = shown(shop)
  // Has to be read before the next line adds the visitor: the first request for a followers' bag
  // then answers 2 and later ones 1. The other way round, everybody would count as a follower at
  // once.
  const isFollower = !isForFollowers || followers.has(user?.user_id)
  if (isForFollowers) followers.add(user?.user_id)
  // The `!` relies on `compose` having added the bag.
  const { goods } = shop.goods.find((one) => one.goods.goods_id === GIFT_BAG)!
  return {
    data: {
      goods_id: goods.goods_id,
      goods_name: goods.goods_name,
      sku: goods.sku,
      transport_type: goods.transport_type,
      handle: isForFollowers ? 2 : 1,
      gift: giftsOf(shop).map((gift, place) => ({
        ...gift,
        gift_id: place + 1,
        store_ids: storesOf(shop, GIFTS[place][3]),
      })),
    },
    have_in_wechat: isFollower ? 1 : 2,
    user_barrage: FRIENDS.slice(0, 6).map(({ nickName, avatarUrl }, place) => ({
      avatarUrl,
      text: `${nickName} ${place * 4 + 1}分钟前买了礼包`,
    })),
    buying_users: FRIENDS.slice(0, 10).map(({ nickName, avatarUrl }, place) => ({
      order_id: 9100 + place,
      nickName,
      avatarUrl,
    })),
  }
}

const offer = (call: Call) => {
  const { hasBag, blessing_id } = find(call)
  // The bag goes first, then the cards. A festival with neither, such as 34, gets an empty list.
  if (hasBag) return bagOf(call)
  if (!blessing_id) return []
  // The first campaign is also the one from which festival 32 has its id.
  const { title, winners } = blessings(call.shop)[0]
  return { title, user_barrage: { total: winners.length, data: winners } }
}

/** Flash sales from this moment on; 1 to come, 2 running. */
const salePeriods = (listings: Listing[]) =>
  saleSlots(listings, 0).map(({ later, start, goods }) => ({
    start_time: start,
    status: later ? 1 : 2,
    goods,
  }))

/**
 * Goods not shown for group buying give an empty array, which `flatMap` drops, so `layout` filters
 * and reshapes in one pass.
 */
const groupGoods = ({ goods, more }: Listing) =>
  more.groupData?.is_show_groups
    ? {
        goods_id: goods.goods_id,
        groups_id: goods.group_id,
        goods_name: goods.goods_name,
        image: { file_path: goods.goods_image },
        groups_price: more.groupData.groups_price,
        original_price: more.groupData.min_price,
      }
    : []

/**
 * Works with `flatMap` in the same way: goods without `bargain_data` leave no entry.
 */
const bargainGoods = ({ goods, more }: Listing) =>
  more.bargain_data
    ? {
        goods_id: goods.goods_id,
        bargain_id: goods.bargain_id,
        goods_name: goods.goods_name,
        image: goods.image,
        bargain_price: more.bargain_data.low_price,
        goods_price: goods.goods_price,
      }
    : []

const featured = ({ goods_id, goods_name, goods_image, goods_price, line_price }: Goods) => ({
  goods_id,
  goods_name,
  goods_image,
  goods_price,
  line_price,
})

const layout = (call: Call) => {
  if (!find(call).blessing_id) return []
  const goods = call.shop.goods.filter(isOnSale)
  const advert = picture('🎆🏮', { width: 750, height: 240, banner: true, text: '年货节礼包' })
  const running = { start_time: now() - DAY }
  // Each entry of `navigation` carries the id of its section in `data`, 502 to 505, so the ids
  // have to change in both places. Sections 501 and 506 have no entry.
  return {
    navigation: [
      { id: 502, name: '店铺热卖' },
      { id: 503, name: '限时秒杀' },
      { id: 504, name: '一起拼团' },
      { id: 505, name: '砍价免单' },
    ],
    data: [
      {
        id: 501,
        key: 'advertisement',
        data: [{ thumb: { file_path: advert }, link: { type: '99', path: `${PAGE}31` } }],
      },
      { id: 502, key: 'sellerspecial', data: goods.slice(0, 6).map((one) => featured(currentGoods(one))) },
      { id: 503, key: 'seckill', data: salePeriods(goods) },
      {
        id: 504,
        key: 'makegroup',
        data: [
          { ...running, status: 1, goods: goods.flatMap(groupGoods) },
          { start_time: now() + 3 * DAY, status: 4, goods: goods.flatMap(groupGoods).slice(0, 1) },
        ],
      },
      { id: 505, key: 'bargaining', data: [{ ...running, status: 2, goods: goods.flatMap(bargainGoods) }] },
      { id: 506, key: 'graphicfloatbtn', data: '' },
    ],
  }
}

/** Festivals that sell a bag of gifts, or have blessing cards and goods in sections. */
export default {
  routes: {
    'festival.Festival/getThemeFestival': show,
    'festival.Festival/getGiftOrBlessing': offer,
    'festival.Festival/getFestivalDiyPage': layout,
  },
  compose(shop) {
    const { goods, homeIcons } = shop
    goods.push({
      goods: createGoods({
        goods_id: GIFT_BAG,
        goods_name: '湖滨年货节 城市礼包',
        selling_point: '五件礼品，五家商户可用',
        motifs: ['🎁🏮', '🧧'],
        goods_price: '99.00',
        line_price: '399.00',
        goods_sales: 1286,
        gift: giftsOf(shop),
        limit_buy: 10,
        limit_num: 3,
        bus_id: 1,
        goods_category: [{ category_id: 11 }],
      }),
      more: {},
    })
    // The first icon opens the page of festival 31, the second goes straight to the blessing cards
    // of 32.
    homeIcons.push(
      { sort: 38, title: '年货节', motif: '🛍️', tone: 350, route: `${PAGE}31` },
      { sort: 44, title: '新春市集', motif: '🎆', tone: 15, route: `${BLESSING_PAGE}32` },
    )
  },
} satisfies Theme

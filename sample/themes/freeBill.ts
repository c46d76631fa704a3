/*
 * Serves the pages of a pay-back campaign out of its entries, each of which ties a buyer to an
 * item and holds the helpers who bought through him. Rows are built in layers: rowOf counts the
 * entries of an item, itemRow adds the people still waiting, and entryRow and ownRow add the
 * progress of one purchase. compose puts goods on sale under the campaign and listens for
 * payments, so that a paid order sent with a free_id joins it. history joins past purchases in the
 * same way, through joinCampaign.
 */
import { DAY, dayOf, now, timeText } from '../clock.ts'
import { picture } from '../pictures.ts'
import { cents, currentGoods, money } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import { hubTabs } from '../records/campaigns.ts'
import {
  campaign,
  entriesOf,
  findItem,
  FREE_BILL,
  isPaidBack,
  joinCampaign,
  type CampaignItem,
  type Entry,
} from '../records/freeBill.ts'
import { levelOf, rewardFor } from '../records/dealers.ts'
import { createGoods, findListing } from '../records/goods.ts'
import { keptOf } from '../records/orders.ts'
import { distanceTo, sellersOf } from '../records/places.ts'
import { needUser, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { cardOnOffer, cardThumb, storesTaking } from './cards.ts'

const CATEGORIES = [
  { category_id: 1, sort_name: '带娃出门' },
  { category_id: 2, sort_name: '吃吃喝喝' },
  { category_id: 3, sort_name: '动起来' },
]

const banner = (id: number, motif: string, text: string, link: string) => ({
  id,
  link,
  file_path: picture(motif, { width: 750, height: 300, tone: id * 60, text, banner: true }),
})

const SETTING = {
  cover: [
    banner(1, '🎠🎈', '朋友来买，我免单', 'pages/subPages/goods/index/index?goods_id=120'),
    banner(2, '🏊', '次卡也能免单', ''),
  ],
  free: '免单',
  free_order: '免单商品',
  friend: '好友免单',
  myfree: '我的免单',
  a_word: '人',
  n_myfree: '人免单',
  new_user_can: 1,
}

/**
 * These pages send the page size as list_row, whereas pageOf is given it as listRow. The other
 * parameters pass through as they are.
 */
const sheetOf = <Row>(rows: Row[], { list_row: listRow, ...params }: Record<string, string>) =>
  pageOf(rows, { ...params, listRow })

/**
 * An item with a card_id counts as a card, any other as goods, and the result has just the
 * matching key. Callers test which key is present to tell the two apart. Both hold a list of one,
 * so the result can be spread straight into a row.
 */
const offerOf = (call: Call, item: CampaignItem) => {
  if (item.card_id) return { card: [cardOnOffer(item.card_id)] }
  const { goods_name, image, bus_id, sku } = currentGoods(findListing(call, item.goods_id))
  return { goods: [{ goods_name, image, bus_id, sku }] }
}

/**
 * Takes the goods name or the card title, whichever the offer has, so that searching by name finds
 * cards too.
 */
const nameOf = (call: Call, item: CampaignItem) => {
  const { goods, card } = offerOf(call, item)
  return goods?.[0].goods_name ?? card?.[0].title ?? ''
}

/**
 * An item with 5 entries, 2 of them paid back, gives participate_num 5, suc_num 2 and have_num 3.
 * The last is derived from the other two, so they always add up.
 */
const rowOf = (call: Call, item: CampaignItem) => {
  const entries = entriesOf(call.shop, item)
  const done = entries.filter(isPaidBack).length
  return {
    is_goods: item.goods_id ? 1 : 2,
    free_id: FREE_BILL,
    share_num: item.needed,
    dealer_money: '',
    goods_id: item.goods_id ?? 0,
    card_id: item.card_id ?? 0,
    participate_num: entries.length,
    suc_num: done,
    have_num: entries.length - done,
    ...offerOf(call, item),
  }
}

/**
 * The filter runs before the numbering, so id_sort counts from 1 without gaps. With 3 helpers
 * needed and 1 found, surplus_share_num is 2.
 */
const waitingRows = (call: Call, item: CampaignItem) =>
  entriesOf(call.shop, item)
    .filter((entry) => !isPaidBack(entry))
    .map(({ person: user, helpers }, index) => ({
      user,
      mid: user.user_id,
      status: 1,
      id_sort: index + 1,
      free_id: FREE_BILL,
      surplus_share_num: item.needed - helpers.length,
      goods_name: nameOf(call, item),
      goods_id: item.goods_id ?? 0,
      card_id: item.card_id ?? 0,
    }))

const itemRow = (call: Call, item: CampaignItem) => ({
  ...rowOf(call, item),
  order: waitingRows(call, item),
})

/**
 * Distance to the nearest store that takes the card or sells the goods. Without stores Math.min
 * gives Infinity, which sends the item to the end of a list sorted by distance.
 */
const distance = (call: Call, { card_id, goods_id }: CampaignItem) => {
  const stores = card_id
    ? storesTaking(call.shop, card_id)
    : sellersOf(call.shop, findListing(call, goods_id))
  return Math.min(...stores.map((store) => Number(distanceTo(call, store))))
}

/**
 * Spreads the counts of the whole item first and then adds what belongs to this one purchase, so a
 * row shows both.
 */
const entryRow = (call: Call, entry: Entry) => ({
  ...rowOf(call, entry.item),
  user: entry.person,
  mid: entry.person.user_id,
  surplus_share_num: entry.item.needed - entry.helpers.length,
})

/** A purchase as its buyer follows it. */
const ownRow = (call: Call, entry: Entry) => {
  // counts has one slot for each helper needed, filled in the order in which helpers came; the
  // open ones have status 0 and no user. The price is in cents and split evenly: 3800 with 4
  // helpers needed promises 950 for each. The two fields from helped are added only if the entry
  // has it, since spreading undefined adds nothing.
  const { item, helpers, helped, price } = entry
  return {
    ...entryRow(call, entry),
    counts: Array.from({ length: item.needed }, (_, index) => ({
      status: helpers[index] ? 1 : 0,
      user: helpers[index]?.person ?? null,
      return_rule: `第${index + 1}位好友下单，返${money(Math.round(price / item.needed))}元`,
    })),
    ...(helped && { pid_nickName: helped.nickName, return_money: money(helped.money) }),
  }
}

/**
 * Reversing puts the latest purchase first, given that entries are kept in the order of joining.
 * filter has made a new array by then, so the campaign's own list keeps its order, which history
 * and other pages read.
 */
const ownEntries = (call: Call) => {
  const { user_id } = needUser(call)
  return campaign(call.shop)
    .entries.filter(({ person }) => person.user_id === user_id)
    .reverse()
}

/** Of the shopper's own, as the hub of campaigns lists it. */
const hubItem = (call: Call, entry: Entry) => {
  // An item has one of the two ids, so the other falls back to 0. The status here is 2 for a
  // purchase that has been paid back and 1 for one still waiting.
  const { item, helpers, price } = entry
  const { goods } = offerOf(call, item)
  const { goods_id = 0, card_id = 0 } = item
  return {
    to_path: 'pages/subPages/myfreeBill/index',
    type: 5,
    tips: '免单',
    title: nameOf(call, item),
    cover: goods?.[0].image ?? cardThumb(card_id),
    surplus_num: item.needed - helpers.length,
    price: money(price),
    stores: [],
    status: isPaidBack(entry) ? 2 : 1,
    status_text: [{ txt: '邀请好友' }],
    is_goods: goods ? 1 : 2,
    goods_id,
    card_id,
    free_id: FREE_BILL,
  }
}

/**
 * Compares the written times as text. This sorts rightly only while timeText puts the largest unit
 * first and pads its parts to a fixed width.
 */
const newestFirst = (one: { create_time: string }, other: { create_time: string }) =>
  other.create_time.localeCompare(one.create_time)

/**
 * Routes that need a campaign item go through here, so past this call they can rely on having one.
 */
const askedItem = ({ params }: Call) => {
  const item = findItem(params)
  if (!item) throw new Refusal('活动商品不存在')
  return item
}

/** A campaign in which a purchase is paid back once enough others have bought through the buyer. */
export default {
  routes: {
    'free.Free/getFree': (call) => {
      // Once the campaign is over the answer is an empty list in place of the object.
      const { isOver, items, entries } = campaign(call.shop)
      if (isOver) return []
      // The end is counted from the current day on each call, so it moves along and stays 20 days
      // ahead.
      return {
        free: { free_id: FREE_BILL, activity_etime: dayOf() + 20 * DAY },
        setting: SETTING,
        category: CATEGORIES,
        goods: pageOf(
          items.map((item) => itemRow(call, item)),
          { listRow: '4' },
        ),
        number: entries.filter(isPaidBack).length,
      }
    },
    'free.Free/getWhereFreeGoods': (call) => {
      const { category_id, goods_name = '', orderSort } = call.params
      // filter returns a new array, so the sort below does not reorder the campaign's own items.
      // Without a category_id all categories match.
      const items = campaign(call.shop).items.filter(
        (item) =>
          (!category_id || String(item.category_id) === category_id) &&
          nameOf(call, item).includes(goods_name),
      )
      if (orderSort === '1') items.sort((one, other) => distance(call, one) - distance(call, other))
      return sheetOf(
        items.map((item) => itemRow(call, item)),
        call.params,
      )
    },
    'free.Free/getFreeFriend': (call) => {
      // Friends are the people who bought through the shopper; what he gets to see are their own
      // purchases that still need helpers. Someone who helped him twice is in the list twice,
      // which does no harm because it is only searched with includes.
      const friends = ownEntries(call).flatMap(({ helpers }) => helpers.map(({ person }) => person.user_id))
      const open = campaign(call.shop).entries.filter(
        (entry) => friends.includes(entry.person.user_id) && !isPaidBack(entry),
      )
      return sheetOf(
        open.map((entry) => entryRow(call, entry)),
        call.params,
      )
    },
    'free.Free/ingFreeList': (call) =>
      sheetOf(
        ownEntries(call)
          .filter((entry) => !isPaidBack(entry))
          .map((entry) => ownRow(call, entry)),
        call.params,
      ),
    'free.Free/sucFreeList': (call) =>
      sheetOf(
        ownEntries(call)
          .filter(isPaidBack)
          .map((entry) => ({ ...ownRow(call, entry), status: 2, user: undefined, mid: undefined })),
        call.params,
      ),
    'free.Free/FreeSucAll': (call) =>
      sheetOf(
        campaign(call.shop)
          .entries.filter(isPaidBack)
          .map(({ item, person: user, helpers, price }) => ({
            ...rowOf(call, item),
            user,
            create_time: timeText(helpers.at(-1)?.time),
            return_money: money(price),
          }))
          .sort(newestFirst),
        call.params,
      ),
    'free.Free/getShareList': (call) =>
      sheetOf(
        ownEntries(call)
          .flatMap(({ helpers }) =>
            helpers.map(({ person: user, time, money: paid }) => ({
              user,
              create_time: timeText(time),
              status: '1',
              return_money: money(paid),
            })),
          )
          .sort(newestFirst),
        call.params,
      ),
    'free.Free/FreeGoodsStatusNum': (call) => {
      // Status 2 asks for the buyers who were paid back; any other value gives those who wait. The
      // page size is written after the sent parameters and so overrides theirs.
      const item = askedItem(call)
      const done = entriesOf(call.shop, item)
        .filter(isPaidBack)
        .map(({ person: user }) => ({ user, mid: user.user_id, status: 2 }))
      return pageOf<object>(call.params.status === '2' ? done : waitingRows(call, item), {
        ...call.params,
        listRow: '10',
      })
    },
    'free.Free/freeGoodsQRCode': (call) => {
      const { goods_id, card_id } = askedItem(call)
      // Both paths already contain a question mark, so what follows is joined with ampersands.
      // Goods 181 shared by referee 7 gives goods_id=181, then free_id, then referee_id=7. A card
      // leads straight to its checkout, goods to their page.
      const offer = card_id
        ? `card/createOrder?from=free&card_id=${card_id}`
        : `goods/index/index?goods_id=${goods_id}`
      const referee = call.params.referee_id ? `&referee_id=${call.params.referee_id}` : ''
      return qrCode(`${call.origin ?? ''}/#/pages/subPages/${offer}&free_id=${FREE_BILL}${referee}`)
    },
    'free.Free/getToPromote': (call) => {
      const item = askedItem(call)
      // The order is optional here: when none is found, the count falls back to 1.
      const order = call.shop.orders.find(({ order_id }) => String(order_id) === call.params.order_id)
      const { goods, card } = offerOf(call, item)
      // is_goods is text on this page, but a number in the rows above. Fields of goods and cards
      // are spread in by whichever offer exists, so a card's answer has no goods_num and goods
      // have no card_id.
      return {
        is_goods: goods ? '1' : '2',
        free_id: FREE_BILL,
        free: '免单',
        share_num: item.needed,
        image: goods?.[0].image ?? card?.[0].image,
        goods_name: nameOf(call, item),
        ...(goods && { goods_id: item.goods_id, goods_num: order?.lines[0]?.count ?? 1 }),
        ...(goods && { goods_sku_id: order?.lines[0]?.spec_sku_id ?? '' }),
        ...(card && { card_id: item.card_id }),
      }
    },
    'free.Free/lists': (call) =>
      pageOf(
        ownEntries(call).map((entry) => hubItem(call, entry)),
        call.params,
      ),
    'free.Free/getGoodsDetail': (call) => {
      const goods = currentGoods(findListing(call, call.params.goods_id))
      // Each variant gets the sales figure of the whole goods item, not one of its own. The views
      // below are derived from it as well: 25 sales show as 100 views.
      const sku = goods.sku.map((one) => ({ ...one, goods_sales: goods.goods_sales }))
      return {
        free: { free_id: FREE_BILL, activity_etime: dayOf() + 20 * DAY },
        goods: { ...goods, sku, viewed: Number(goods.goods_sales) * 4 },
        dealer_money: money(rewardFor(levelOf(call), goods.goods_price)),
      }
    },
  },
  compose(shop) {
    // The given fields are spread last, so an item could replace the shared free_id or
    // after_sales. Goods pushed here are ordinary listings of the shop; it is the free_id that
    // ties them to the campaign.
    const sell = (given: Parameters<typeof createGoods>[0]) =>
      shop.goods.push({ goods: createGoods({ free_id: FREE_BILL, after_sales: 10, ...given }), more: {} })
    sell({
      goods_id: 181,
      goods_name: '桂花拿铁两杯 朋友来喝我免单',
      motifs: ['☕🍂', '☕'],
      bus_id: 2,
      selling_point: '湖滨、城西两家店都能用',
      goods_price: '38.00',
      line_price: '52.00',
      goods_category: [{ category_id: 12 }],
    })
    sell({
      goods_id: 182,
      goods_name: '青禾小馆四人餐 六菜一汤，周末不加价，包间另订',
      motifs: ['🍲🐟', '🍲'],
      selling_point: '六菜一汤',
      goods_price: '128.00',
      line_price: '236.00',
      bus_id: 1,
      goods_category: [{ category_id: 11 }],
    })
    sell({
      goods_id: 183,
      goods_name: '攀岩体验 两小时',
      motifs: ['🧗', '🧗'],
      bus_id: 9,
      selling_point: '含装备和教练',
      goods_price: '99.00',
      line_price: '168.00',
      goods_category: [{ category_id: 61 }],
    })
    // The api is the name of a route above, so the two must be changed together.
    hubTabs(shop).push({ key: 'free', value: '免单', api: 'free.Free/lists', sort: 5 })
    shop.homeIcons.push({
      sort: 36,
      title: '免单',
      motif: '🆓',
      tone: 350,
      route: 'pages/subPages/myfreeBill/index',
    })
    // Runs for each paid order of the shop, whatever was bought. Those without a free_id, or whose
    // buyer is not among the users, are passed over. The referee arrives under the key userDeaerID
    // and must be read with exactly that spelling.
    shop.onPaid.push((order) => {
      const buyer = shop.users.find(({ user_id }) => user_id === order.user_id)
      const { free_id, goods_id, userDeaerID: referee_id } = order.asked
      const price = keptOf(order)
      if (buyer && free_id) joinCampaign(shop, buyer, { goods_id, referee_id, price, purchase: order })
    })
  },
  history(shop) {
    // The first user plays the shopper, so the shop needs to have its users before this runs.
    const [shopper] = shop.users
    const { entries } = campaign(shop)
    // Days may be fractions, so the product is rounded to keep the time a whole number.
    const buy = (buyer: Entry['person'], price: number, card_id: number, days: number) =>
      joinCampaign(shop, buyer, {
        card_id,
        price,
        referee_id: shopper.user_id,
        time: now() - Math.round(days * DAY),
      })
    // Friends from the queue buy through him: one of his cards has been paid back, the other is on its way.
    const friends = [...new Map(entries.map(({ person }) => [person.user_id, person])).values()]
    // The friends were collected before this loop, so purchases joined here do not change who they
    // are. The shopper has to buy first in each round, because the others are entered as having
    // come through him.
    for (const card_id of [11, 21]) {
      const price = cents(cardOnOffer(card_id).unit_price)
      // Card 11 is bought 9 days ago and followed by up to three friends, card 21 is bought 36
      // days ago and followed by one.
      const [days, others] = card_id === 11 ? [9, friends.slice(0, 3)] : [36, friends.slice(0, 1)]
      buy(shopper, price, card_id, days)
      // Spreads the friends out after the shopper: for card 11 they buy 7.3, 5.2 and 3.1 days ago.
      // A fourth friend would land at 1.0, and a sixth in the future.
      others.forEach((friend, place) => buy(friend, price, card_id, days - 1.7 - place * 2.1))
    }
  },
} satisfies Theme

/*
 * Serves the goods that a seller can promote, with the commission each would bring, and the
 * posters that go with them. A list request sends the promoted goods through filters and one
 * optional order, turns them into rows and leaves the paging to pageOf. Marked goods sit in a
 * memory looked up by shop, which the list reads and the toggle and the removal change.
 * Collections for shared posters are kept by posters.ts and read here by their number. compose
 * puts a banner and menu entries into a shop, and history fills in marks and one collection.
 */
import { picture } from '../pictures.ts'
import { cents, money } from '../prices.ts'
import { qrCode } from '../qrCodes.ts'
import { levelOf, promotedGoods, rewardFor } from '../records/dealers.ts'
import { findListing } from '../records/goods.ts'
import type { Goods } from '../records/goods.ts'
import { menuEntry } from '../records/userMenu.ts'
import { needUser, pageOf, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { isIn } from './catalogue.ts'
import { goodsCollections } from './posters.ts'

/** Ids of the goods that somebody promotes most, by user id. */
export const favourites = themeMemory(() => new Map<number, Set<number>>())

/**
 * Hands out the stored set itself, not a copy, so callers mark and unmark goods by changing it. A
 * first call stores an empty set; without a user that set lies under id 0.
 */
const ownFavourites = ({ shop, user }: Call) => {
  const all = favourites(shop)
  const id = user?.user_id ?? 0
  const own = all.get(id) ?? new Set<number>()
  all.set(id, own)
  return own
}

/**
 * Commissions depend on the caller's level, and each variant gets one from its own price. The link
 * names the caller as referee just when he is a seller, so other people's links carry no
 * referee_id.
 */
const toRow = (call: Call, goods: Goods) => {
  const { goods_id, goods_name, goods_image, goods_price, line_price, spec_type, sku } = goods
  const isSeller = call.user?.dealer_user
  const level = levelOf(call)
  const inviter = isSeller ? `&referee_id=${call.user?.user_id}` : ''
  return {
    goods_id,
    goods_name,
    goods_price,
    line_price,
    spec_type,
    file: { file_path: goods_image },
    rebate_commission: money(rewardFor(level, goods_price)),
    team_commission: money(rewardFor(level, goods_price, 2)),
    sku: sku.map(({ title, goods_price: price }) => ({
      sku_title: title ?? '',
      goods_price: price,
      dealer_money: money(rewardFor(level, price)),
    })),
    collection: ownFavourites(call).has(Number(goods_id)) ? 1 : 0,
    link: `${call.origin ?? ''}/#/pages/subPages/goods/index/index?goods_id=${goods_id}${inviter}`,
  }
}

/**
 * Each key is both the name of a request parameter and the order it asks for. The functions return
 * numbers, as goodsFor subtracts them from each other.
 */
const ORDERS: Record<string, (goods: Goods) => number> = {
  total_sales: ({ goods_sales: sold }) => Number(sold),
  // Every level has the same order.
  rebate_commission: (goods) => rewardFor(1, goods.goods_price),
  // Ids stand in for the time of creation: a higher id counts as newer.
  create_time: ({ goods_id: id }) => Number(id),
}

/**
 * An empty category or search word lets everything through, since every name includes the empty
 * string. The marks are consulted just for collection 1.
 */
const goodsFor = (call: Call) => {
  const { params } = call
  const { category_id: category = '', goods_name: word = '', collection } = params
  const rows = promotedGoods(call.shop)
    .filter((goods) => !category || isIn(goods, category))
    .filter(({ goods_name: name }) => name.toLowerCase().includes(word.trim().toLowerCase()))
    .filter(({ goods_id: id }) => collection !== '1' || ownFavourites(call).has(Number(id)))
  // If several order parameters are sent, the first in ORDERS wins, not the first in the request.
  // With none, the empty list leaves both names undefined.
  const [name, by] = Object.entries(ORDERS).find(([key]) => params[key]) ?? []
  // Anything but asc sorts downwards. For sales of 5 and 9, asc gives 5 - 9 = -4 and puts 5 first;
  // otherwise the sign turns it to 4 and 9 leads.
  const sign = name && params[name] === 'asc' ? 1 : -1
  // Sorting in place is harmless to the shop's own list, because the filters above have made a new
  // array.
  return by ? rows.sort((one, other) => sign * (by(one) - by(other))) : rows
}

const WORDS = ['城市好物', '周末去哪儿', '今天吃什么']

/** One picture as high as a phone that invites into the shop, with the code of whoever shares it. */
const ownPoster = ({ origin = '', user }: Call) => {
  // The code is built first because the drawing embeds it as an image.
  const code = qrCode(`${origin}/#/pages/mainPages/index/index?referee_id=${user?.user_id ?? ''}`)
  const font = 'font-family="PingFang SC,Noto Sans CJK SC,sans-serif" text-anchor="middle"'
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1624" viewBox="0 0 750 1624"><defs><linearGradient id="g" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#ff8a5c"/><stop offset="1" stop-color="#e23d2e"/></linearGradient></defs>
<rect width="750" height="1624" fill="url(#g)"/><g fill="#fff" opacity=".12"><circle cx="680" cy="110" r="230"/><circle cx="40" cy="1340" r="220"/></g>
<g transform="translate(0 130)"><text x="375" y="230" font-size="76" font-weight="700" ${font} fill="#fff">拾光杭州</text><text x="375" y="310" font-size="36" ${font} fill="#fff">本地好店，好友价一起享</text>
<rect x="145" y="400" width="460" height="560" rx="40" fill="#fff"/><image href="${code}" x="185" y="440" width="380" height="380"/><text x="375" y="890" font-size="32" ${font} fill="#4a3a30">长按识别，和我一起逛</text></g></svg>`
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`
}

/** Goods to promote, and what is needed for it. */
export default {
  routes: {
    'user.dealer.Goods/getList': (call) =>
      pageOf(
        goodsFor(call).map((goods) => toRow(call, goods)),
        { ...call.params, listRow: call.params.list_rows ?? '10' },
      ),
    'user.dealer.Goods/posterTemplateList': (call) => {
      needUser(call)
      // Ids count from 1, and the tones are 20, 130 and 240.
      return WORDS.map((text, place) => ({
        id: place + 1,
        imgUrl: picture(['🛍️', '🏕️', '🍜'][place], {
          width: 690,
          height: 300,
          tone: 20 + place * 110,
          text,
          banner: true,
        }),
      }))
    },
    'collection/userCollection': (call) => {
      needUser(call)
      const id = Number(findListing(call, call.params.goods_id).goods.goods_id)
      const own = ownFavourites(call)
      // A toggle: delete returns false when the goods weren't marked, and then they are added.
      if (!own.delete(id)) own.add(id)
      return null
    },
    'user.dealer.Goods/delete': (call) => {
      needUser(call)
      const ids = (call.params.goods_ids ?? '').split(',').filter(Boolean)
      if (!ids.length) throw new Refusal('请选择商品')
      // Ids that aren't marked are passed over silently.
      for (const id of ids) ownFavourites(call).delete(Number(id))
      return null
    },
    'user.dealer.Goods/mergePosterList': (call) => {
      // Collection numbers count from 1, so number 1 is at index 0. A missing or unknown number
      // finds nothing and is refused below.
      const ids = goodsCollections(call.shop)[Number(call.params.id) - 1]
      if (!ids) throw new Refusal('海报不存在或已失效')
      return {
        banner_img: picture('🛍️', { width: 690, height: 300, tone: 20, text: WORDS[0], banner: true }),
        goods_data: ids.map((id) => {
          const { goods_id, goods_name, image, sku } = findListing(call, id).goods
          return { goods_id, goods_name, image, sku: sku.filter(({ goods_price: price }) => cents(price)) }
        }),
      }
    },
    'user.dealer.qrcode/poster': (call) => {
      needUser(call)
      return { qrcode: ownPoster(call), words: { qrcode: { title: { value: '我的推广海报' } } } }
    },
  },
  compose(shop) {
    const text = '年末推广季，好物等你分享'
    // The old settings are spread first, so that the other keys survive and these two replace
    // theirs.
    shop.setting.dealer_basic = {
      ...(shop.setting.dealer_basic as object),
      advertisement_image: picture('🎁', { width: 690, height: 200, tone: 350, text, banner: true }),
      advertisement_link: { type: '99', path: 'pages/subPages/dealer/index/goods' },
    }
    shop.userMenu.push(
      menuEntry(53, 'partner', '🪪', '合伙人中心', 'pages/subPages/partner/index'),
      menuEntry(52, 'dealerPoster', '🖼️', '推广海报', 'pages/subPages/dealer/qrcode/qrcode'),
    )
  },
  /** The shopper has marked some, and shared a poster of three. */
  history(shop) {
    const ids = promotedGoods(shop).map(({ goods_id: id }) => Number(id))
    // Marks every third one: of seven goods those at places 0, 3 and 6.
    favourites(shop).set(shop.users[0].user_id, new Set(ids.filter((_, place) => place % 3 === 0)))
    goodsCollections(shop).push(ids.slice(0, 3))
  },
} satisfies Theme

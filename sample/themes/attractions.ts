/*
 * Serves scenic spots to the app: lists by distance, two ranking boards, a detail page with
 * reviews and travel notes, and the tickets of each spot. Lists, boards and details all start from
 * `rowOf` and add or override what they need, above all `rank` and `distance`. Tickets take two
 * calls: one names the kinds that a spot has, the other returns the goods of one kind, priced for
 * a day. `compose` puts the ticket goods themselves into the shop and adds two icons to the home
 * page.
 */
import { KINDS } from '../../src/components/goods/kinds.ts'
import { picture } from '../pictures.ts'
import { currentGoods, dayPrice, money } from '../prices.ts'
import { DAY, dayText, now } from '../clock.ts'
import { attractions, isOpenNow, openingHours, TICKETS, type Attraction } from '../records/attractions.ts'
import { createGoods, findListing } from '../records/goods.ts'
import { distanceTo, kilometresBetween } from '../records/places.ts'
import { travelNotes } from '../records/travelNotes.ts'
import { pageOf, Refusal, type Call, type Theme } from '../theme.ts'

/** The most visited, and the best liked. */
const BOARDS: Record<string, number[]> = { 1: [1, 4, 3, 7, 2, 13, 6, 5], 2: [7, 1, 11, 14] }

/**
 * Counts from 1, and gives 0 for a spot that isn't on the board, since `indexOf` then returns -1.
 * Spot 3 is third on board '1' and 0 on board '2'. An unknown board would throw, so callers pass a
 * fixed key.
 */
const rankOn = (board: string, { id }: Attraction) => BOARDS[board].indexOf(id) + 1

const rowOf = (spot: Attraction) => ({
  id: spot.id,
  name: spot.name,
  type: String(spot.type),
  star_level: spot.star_level,
  address: spot.address,
  tag: spot.tag,
  // Among spots that are sorted by their way, further places would read as miscounted.
  rank: [1, 2, 3].find((place) => place === rankOn('1', spot)) ?? '',
  zhu_image: [],
  image: spot.pictures.map((file_path) => ({ file: { file_path } })),
})

/**
 * Ids arrive as text and are compared as text. An unknown one ends the request with a refusal, so
 * callers can use the result without a check.
 */
const findSpot = ({ shop, params }: Call) => {
  const spot = attractions(shop).find(({ id }) => String(id) === params.id)
  if (!spot) throw new Refusal('景区不存在或已下架', 2)
  return spot
}

/**
 * Filters that are missing or empty let everything through: an empty keyword is part of every
 * name. Only type '1' narrows by type; other values keep all spots.
 */
const findSpots = (call: Call) => {
  const { lat = '', lng = '', province_code, city, keyword = '', type, no_attraction_id: other } = call.params
  // The point sent by the phone, used only when `no_attraction_id` names a spot to leave out.
  // Without one, `distanceTo` measures from the call itself.
  const from = { lat, lng }
  // Another city's spots look for their own neighbours.
  const way = (spot: Attraction) => (other ? kilometresBetween(from, spot) : Number(distanceTo(call, spot)))
  // Sorting works in place, but on the array that the filters have just made, so the shop's own
  // list keeps its order. Distances are sorted as numbers and rounded only for the text: 2.44 and
  // 2.36 both read "2.4km", yet 2.36 comes first.
  return attractions(call.shop)
    .filter((spot) => (!province_code || spot.province === province_code) && (!city || spot.city === city))
    .filter((spot) => spot.name.includes(keyword) && String(spot.id) !== other)
    .filter((spot) => type !== '1' || spot.type === 1)
    .sort((one, two) => way(one) - way(two))
    .map((spot) => ({ ...rowOf(spot), distance: `${way(spot).toFixed(1)}km` }))
}

/** At their prices of the day that was chosen. */
const ticketRows = (call: Call) => {
  const { attraction_id, bus_type = '', reserve_time: day } = call.params
  const spot = attractions(call.shop).find(({ id }) => String(id) === attraction_id)
  // `bus_type` is a key of the spot's `tickets`, the same keys that 'goods/getAttractionGoods'
  // hands out. An unknown spot or kind gives an empty list, not a refusal.
  return (spot?.tickets[bus_type] ?? []).map((id) => {
    const goods = currentGoods(findListing(call, id))
    // The day's price goes into a copy, so the goods that were looked up keep theirs. Without a
    // day they go out as `currentGoods` returned them.
    return day ? { ...goods, goods_price: money(dayPrice(goods.goods_price, Number(day))) } : goods
  })
}

/** Who has been at the first spot: name, face, stars, what was written, and how many pictures. */
const VISITORS: [name: string, face: string, score: number, words: string, pictures?: number][] = [
  ['阿芷', '👧', 5, '六点半上岛，几乎包场。三潭印月那一圈走慢一点，值。', 2],
  ['运河边的老陈', '🧔', 5, '船票已经含在联票里，不用在码头再排一次队。'],
  ['小鹿', '👩', 5, '傍晚的光最好看，留到日落再坐船回来。', 1],
  ['橙子不酸', '🍊', 4, '风景没得说，节假日排了一个多小时，平日来会好很多。'],
  ['豆豆妈', '👩‍👧', 5, '带两个孩子来的，推车能上船，岛上有母婴室。', 2],
  ['慢慢走', '🐢', 5, '爸妈腿脚不好，船工一路扶着，很感谢。'],
  ['文三路吃货', '🥟', 5, '岛上吃的不多，带点零食上去。'],
  ['林间', '🌲', 5, '下过雨的第二天来，湖面像镜子。', 3],
  ['北山街 28 号', '🏡', 5, '住在附近，四季各来一次，每次都不一样。', 1],
  ['晓风', '🍃', 5, '扫码直接进，没有排队换票。'],
  ['钱塘江的风', '🌊', 5, '船工讲的白娘子，比课本好听。'],
  ['城西老王', '👨', 5, '最后一班船开得早，想看夜景的别错过。'],
]

/**
 * Only spot 1 has reviews; the filter empties the list for the others. Times run backwards by 2.3
 * days a row, so the newest comes first: the first is 1 day old, the second 3.3, the twelfth 26.3.
 * The hue moves by 47 a row and wraps at 360, so the ninth gets 376 - 360 = 16.
 */
const reviewsOf = ({ id: spot, pictures }: Attraction) =>
  VISITORS.filter(() => spot === 1).map(([nickName, face, score, content, count = 0], index) => ({
    comment_id: index + 1,
    score,
    create_time: dayText(now() - (index * 2.3 + 1) * DAY),
    content,
    user: { avatarUrl: picture(face, { width: 120, height: 120, tone: (index * 47) % 360 }), nickName },
    files: pictures.slice(0, count).map((file_path, id) => ({ id, file_path })),
  }))

const badge = (motif: string, tone: number) => picture(motif, { width: 120, height: 120, tone })

/** Scenic spots: where they are, how they rank, what they offer for a day. */
export default {
  routes: {
    // `pageOf` takes the page size as `listRow`, while this request calls it `list_rows`. The
    // reviews call it `size`, so each route translates its own.
    attractionList: (call) => pageOf(findSpots(call), { ...call.params, listRow: call.params.list_rows }),
    'attraction.attraction/setting': () => ({
      is_ziying_open: '1',
      ziying_open_text: '只看直营',
      zhiying_text: '直营',
      jiameng_text: '',
    }),
    'attraction.attraction/rank': (call) =>
      (BOARDS[call.params.type] ?? []).flatMap((id, index) =>
        attractions(call.shop)
          .filter((spot) => spot.id === id)
          .map((spot) => ({
            ...rowOf(spot),
            rank: index + 1,
            distance: Math.round(Number(distanceTo(call, spot)) * 10) * 100,
          })),
      ),
    'attraction.attraction/detail': (call) => {
      const spot = findSpot(call)
      // 0 means not on the board, and so switches the badge off. Spot 7 is fourth and first:
      // `hot_rank` is 4 and `kb_rank` 1, though `rank` from `rowOf` stays empty, as it shows only
      // the first three places.
      const [hot, liked] = [rankOn('1', spot), rankOn('2', spot)]
      return {
        ...rowOf(spot),
        ...openingHours(spot),
        lat: spot.lat,
        lng: spot.lng,
        tel: spot.tel,
        score: spot.score,
        store_score_remark: spot.score > 4.5 ? '超棒' : '不错',
        distance: `${Number(distanceTo(call, spot)).toFixed(1)}km`,
        is_open: isOpenNow(spot) ? '1' : '0',
        is_hot: hot ? '1' : '0',
        hot_rank: hot,
        hot_ico: badge('🏆', 20),
        is_kb: liked ? '1' : '0',
        kb_rank: liked,
        kb_ico: badge('👍', 260),
        comment: `<p>${spot.name}位于${spot.address}，四季都有不同的样子。</p><p>建议上午入园，慢慢走，约两小时。</p>`,
        store_introduce: '',
        platform_name: '拾光杭州',
        video:
          spot.id < 3
            ? [
                ['坐船看湖心三岛', 91],
                ['听一段湖上的故事', 92],
              ].map(([remark, file_id], index) => ({
                id: index + 1,
                remark,
                file: [{ file_id, file_path: '/sample/video.mp4', visit_num: 1204 - index * 900 }],
              }))
            : '',
      }
    },
    'attraction.attraction/comments': (call) => {
      const spot = findSpot(call)
      // Only the reviews are paged, with the count taken from the same result. The travel notes
      // beside them are cut to three on every page.
      const { data: comments, total: comments_count } = pageOf(reviewsOf(spot), {
        ...call.params,
        listRow: call.params.size,
      })
      const articles = travelNotes(call.shop).filter(({ attraction_id: id }) => id === spot.id)
      return { articles: articles.slice(0, 3), comments, comments_count }
    },
    'goods/getAttractionGoods': (call) => {
      // Looks the spot up without `findSpot`, so that an unknown id means no tickets instead of an
      // error.
      const spot = attractions(call.shop).find(({ id }) => String(id) === call.params.attraction_id)
      // The key serves as both the value to send back and the label to show, so renaming a kind in
      // the records changes both.
      return Object.keys(spot?.tickets ?? {}).map((type) => ({ type, type_name: type }))
    },
    'goods/getAttractionGoodsList': (call) =>
      pageOf(ticketRows(call), { ...call.params, listRow: call.params.list_rows }),
  },
  compose({ goods, homeIcons }) {
    // `given` is spread last, so a ticket can override the shared defaults; its type leaves out
    // `goods_id`, which has to come from the first argument. The ids are taken from TICKETS,
    // beside the spots' records, to keep both sides on the same numbers.
    const sell = (goods_id: number, given: Omit<Parameters<typeof createGoods>[0], 'goods_id'>) =>
      goods.push({
        goods: createGoods({
          goods_id,
          transport_type: KINDS.scenicSpot.type,
          bus_id: 4,
          goods_category: [{ category_id: 31 }],
          ...given,
        }),
        more: {},
      })
    sell(TICKETS.adult, {
      goods_name: '西湖三岛联票 成人',
      selling_point: '含上岛船票，当天有效',
      motifs: ['⛵🏯', '🏯'],
      goods_price: '58.00',
      line_price: '70.00',
      goods_sales: 3120,
    })
    sell(TICKETS.family, {
      goods_name: '西湖三岛联票 两大一小',
      selling_point: '孩子身高 1.2 米以上',
      motifs: ['🎈⛵', '⛵'],
      goods_price: '145.00',
      line_price: '175.00',
      goods_sales: 864,
    })
    sell(TICKETS.boat, {
      goods_name: '西湖手划船 一小时',
      selling_point: '船工带着走，可坐六人',
      motifs: ['🛶', '🌊'],
      goods_price: '150.00',
      line_price: '180.00',
      goods_sales: 412,
    })
    // Adds to the list that the shop already holds; assigning a new one would drop the icons of
    // other themes.
    homeIcons.push(
      { sort: 24, title: '景区预约', motif: '🏞️', tone: 130, route: 'pages/subPages/reservation/index' },
      { sort: 26, title: '热门景区', motif: '🎡', tone: 330, route: 'pages/subPages/store/scenicSpotList' },
    )
  },
} satisfies Theme

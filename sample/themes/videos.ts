import { cheapestFirst, currentGoods, money } from '../prices.ts'
import { levelOf, promotedGoods, rewardFor } from '../records/dealers.ts'
import { isOnSale, type Goods } from '../records/goods.ts'
import { memberPrice } from '../records/membership.ts'
import { needUser, pageOf, themeMemory, type Call, type Theme } from '../theme.ts'

const PAGE = '10'
const FILMS = 26

/** Whoever has collected a film: "user/goods". */
export const collectMemory = themeMemory(() => new Set<string>())

const toVideo = (call: Call, goods: Goods) => {
  const { shop, user } = call
  const { goods_id: id, goods_name, image, sku, is_member_price } = goods
  const collects = collectMemory(shop)
  const isPromoted = promotedGoods(shop).some((one) => one.goods_id === id)
  const all = [...collects].filter((one) => one.endsWith(`/${id}`)).length
  return {
    goods_id: id,
    goods_name,
    image,
    is_member_price: is_member_price ?? 0,
    sku: cheapestFirst(sku).map((one) => ({
      ...one,
      member_price: memberPrice({ goods, more: {} }, one.goods_price),
    })),
    video: { file_path: '/sample/video.mp4' },
    dealer_money: isPromoted ? money(rewardFor(levelOf(call), goods.goods_price)) : '0.00',
    is_video_danmaku: Number(id) % 4 ? 1 : 0,
    viwdew: collects.has(`${user?.user_id}/${id}`) ? [{ goods_id: id }] : [],
    statis: String(Number(goods.viewed) + all),
  }
}

/** Goods with films; the one that is asked for comes before the first page. */
export default {
  routes: {
    'videolist.Videolist/getVideoList': (call) => {
      const films = call.shop.goods
        .filter(isOnSale)
        .map((listing) => currentGoods(listing))
        .slice(0, FILMS)
      const sheet = pageOf(films, { ...call.params, listRow: PAGE })
      const asked = films.filter(({ goods_id: id }) => String(id) === call.params.goods_id)
      const rows = [...asked, ...sheet.data.filter((goods) => !asked.includes(goods))]
      return { ...sheet, data: rows.map((goods) => toVideo(call, goods)) }
    },
    'videolist.Videolist/addVideoStatis': (call) => {
      const mark = `${needUser(call).user_id}/${call.params.goods_id}`
      if (call.params.type === '1') collectMemory(call.shop).add(mark)
      else collectMemory(call.shop).delete(mark)
    },
  },
  compose({ homeIcons }) {
    homeIcons.push(
      { sort: 42, title: '视频', motif: '🎬', tone: 200, route: 'pages/subPages/videoGoods/videoGoods' },
      { sort: 40, title: '直播', motif: '📺', tone: 265, route: 'pages/subPages/live/index' },
      { sort: 52, title: '搜好物', motif: '🔍', tone: 45, route: 'pages/mainPages/search/index' },
    )
  },
} satisfies Theme

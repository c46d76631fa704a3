import { pageOf, type Routes, type Theme } from '../theme.ts'
import { motifImage } from '../motifs.ts'
import { picture } from '../pictures.ts'
import { createHome, createPage } from '../records/layouts.ts'
import { areaHome } from './areas.ts'

const room = (room_id: number, name: string, status: number, motif: string, tone: number) => ({
  room_id,
  name,
  status,
  pv: 1260 + room_id * 31,
  start_time: '今晚 20:00',
  share_img: picture(motif, { tone }),
  labels: ['本地好物'],
  logo: '',
  shop_name: '山里人家',
  sub_title: '产地直播',
})

const PROVINCES = [
  ['浙江', '多云', '⛅', '8', '🏯🌊', 190, '东北风 2 级', 61],
  ['上海', '晴', '☀️', '9', '🏙️', 215, '东风 3 级', 55],
  ['江苏', '小雨', '🌦️', '7', '🏮', 120, '北风 2 级', 82],
  ['安徽', '阴', '☁️', '5', '⛰️', 150, '西北风 1 级', 70],
  ['福建', '晴', '☀️', '16', '🍵', 95, '东南风 3 级', 58],
  ['广东', '多云', '⛅', '19', '🌴', 45, '南风 2 级', 66],
  ['四川', '小雨', '🌧️', '8', '🐼', 130, '微风', 88],
  ['北京', '晴', '☀️', '-2', '🏯', 15, '北风 4 级', 24],
] as const

const PROVINCE_CODES: Record<string, string> = { 浙江: '330000000', 上海: '310000000', 江苏: '320000000' }

const province = ([
  name,
  words,
  sign,
  temperature,
  motif,
  tone,
  wind,
  moisture,
]: (typeof PROVINCES)[number]) => ({
  province_name: name,
  province_code: PROVINCE_CODES[name],
  weather: words,
  weather_image: motifImage(sign),
  temperature,
  text: [wind, `湿度 ${moisture}%`],
  image_url: picture(motif, { width: 750, height: 1600, tone }),
})

/** Composed pages and what their blocks ask for. */
const routes: Routes = {
  'diy.Diy/getHomeConfigInfo': (call) => {
    const { shop, params } = call
    return params.page_id
      ? createPage(call, params.page_id)
      : (areaHome(params.aid, shop) ?? createHome(call))
  },
  'diy.Diy/getUserAdvertisement': () => true,
  'voucher.Voucher/VoucherCoupon': () => null,
  'live.live/getIndexLiveRoom': () => ({
    data: {
      living: [room(41, '茶农带你看今年的龙井', 1, '🍵', 95), room(42, '冬笋怎么挑，一次讲清', 2, '🎍', 120)],
      replay: [room(43, '山核桃从树上到罐子里', 3, '🌰', 35)],
    },
  }),
  'live.live/addLivePV': () => null,
  'province/lists': ({ params }) => {
    const rows = PROVINCES.map(province)
    return params.whole
      ? rows.filter(({ province_code: code }) => code)
      : pageOf(rows, { ...params, listRow: params.list_rows })
  },
  weather: () => [{ weather: '多云 8℃', city: '杭州' }],
}

export default { routes } satisfies Theme

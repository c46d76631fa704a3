import type { Numeric } from '../../src/common/records.ts'
import { currentGoods } from '../prices.ts'
import type { Shop } from '../shop.ts'
import type { Call } from '../theme.ts'
import type { Listing } from './goods.ts'

export interface Point {
  lat: Numeric
  lng: Numeric
}

const parse = (text: string) =>
  new Map(
    text.split(/\s*,\s*/).map((entry): [string, Point] => {
      const [name, lat, lng] = entry.split(' ')
      return [name, { lat, lng }]
    }),
  )

/** The business circles of the city, by their middles. */
const MIDDLES = parse(
  `湖滨 30.2546 120.1638, 武林 30.2720 120.1620, 文三路 30.2770 120.1280, 黄龙 30.2680 120.1310,
  钱江新城 30.2450 120.2120, 滨江 30.2070 120.2090, 临平 30.4190 120.2990, 良渚 30.3700 120.0450`.trim(),
)
export const CIRCLES = [...MIDDLES.keys()]

/** Neighbourhoods all over the city. */
export const neighbourhoods = parse(
  `翠苑 30.2870 120.1250, 古荡 30.2760 120.1180, 三墩 30.3310 120.0900, 蒋村 30.2970 120.0700,
  留下 30.2430 120.0500, 转塘 30.1600 120.0820, 朝晖 30.2880 120.1680, 大关 30.3030 120.1580,
  和睦 30.3110 120.1250, 上塘 30.3120 120.1650, 拱宸桥 30.3180 120.1380,
  小河 30.3090 120.1350, 半山 30.3500 120.1800, 闲林 30.2300 119.9980, 仓前 30.2930 120.0080,
  良渚 30.3700 120.0450, 丁桥 30.3470 120.2280, 笕桥 30.3160 120.2260, 九堡 30.3050 120.2700,
  四季青 30.2580 120.1950, 望江 30.2360 120.1850, 长河 30.1850 120.1900, 浦沿 30.1700 120.1500,
  下沙 30.3120 120.3650, 临平 30.4160 120.3000`,
)

const KILOMETRES_PER_DEGREE = 111.2

export const kilometresBetween = (one: Point, other: Point) => {
  const north = Number(one.lat) - Number(other.lat)
  const east = (Number(one.lng) - Number(other.lng)) * Math.cos((Number(one.lat) / 180) * Math.PI)
  return KILOMETRES_PER_DEGREE * Math.hypot(north, east)
}

/** Where people are taken to be until their phone tells; visitors from afar too. */
const MIDDLE: Point = { lat: 30.27415, lng: 120.15515 }
const FAR_AWAY = 100

export const inTown = ({ lat = '', lng = '' }: Partial<Point>): Point => {
  const told = { lat, lng }
  return Number(lat) && kilometresBetween(told, MIDDLE) < FAR_AWAY ? told : MIDDLE
}

export interface City extends Point {
  /** "杭州市". */
  name: string
  province: string
  /** The district in its middle. */
  district: string
  /** Of that district; the city's own ends in two zeros. */
  adcode: number
}

/** Cities that people travel to, the one at home first. */
export const cities: City[] =
  `杭州市 浙江省 西湖区 330106 30.27415 120.15515, 上海市 上海市 黄浦区 310101 31.23042 121.47370,
  苏州市 江苏省 姑苏区 320508 31.29834 120.58319, 宁波市 浙江省 海曙区 330203 29.86834 121.54399,
  南京市 江苏省 玄武区 320102 32.06026 118.79687, 绍兴市 浙江省 越城区 330602 29.99577 120.58611,
  北京市 北京市 东城区 110101 39.90420 116.40740, 成都市 四川省 锦江区 510104 30.57281 104.06680,
  大理市 云南省 大理市 532901 25.60649 100.26764, 东莞市 广东省 东莞市 441900 23.02067 113.75179,
  广州市 广东省 越秀区 440104 23.12911 113.26436, 湖州市 浙江省 吴兴区 330502 30.89285 120.09300,
  嘉兴市 浙江省 南湖区 330402 30.74501 120.75551, 三亚市 海南省 吉阳区 460203 18.25285 109.51191,
  厦门市 福建省 思明区 350203 24.47983 118.08943, 西安市 陕西省 碑林区 610103 34.34127 108.93984`
    .split(/\s*,\s*/)
    .map((entry) => {
      const [name, province, district, adcode, lat, lng] = entry.split(' ')
      return { name, province, district, adcode: Number(adcode), lat, lng }
    })

/** The city that a point lies in; from afar, and before the phone tells, the one at home. */
export const cityAt = (point: Partial<Point>) => {
  const told = { lat: point.lat ?? '', lng: point.lng ?? '' }
  const next = Number(told.lat) ? nearest(cities, (city) => kilometresBetween(city, told)) : cities[0]
  return Number(told.lat) && kilometresBetween(next, told) < FAR_AWAY ? next : cities[0]
}

/** Kilometres from whoever asks, with two decimals. */
export const distanceTo = (call: Pick<Call, 'params'>, point: Point) =>
  kilometresBetween(inTown(call.params), point).toFixed(2)

/** The stores that sell something: all of its merchant's, or some of them; those that give the parts of a package. */
export const sellersOf = ({ businesses }: Shop, { goods, stores }: Listing) => {
  const givers = goods.gift?.flatMap(({ store_ids: ids = [] }) => ids.map(Number)) ?? []
  if (givers.length) return businesses.flatMap(({ store }) => store).filter(({ id }) => givers.includes(id))
  return (businesses.find(({ id }) => id === Number(goods.bus_id))?.store ?? []).filter(
    ({ id }) => !stores || stores.includes(String(id)),
  )
}

/** What a goods item costs now, and how far it is to the next store that sells it. */
export const goodsNearby = (call: Pick<Call, 'params' | 'shop'>, listing: Listing) => {
  const ways = sellersOf(call.shop, listing).map((store) => Number(distanceTo(call, store)))
  return { ...currentGoods(listing), width: ways.length ? Math.min(...ways).toFixed(2) : '' }
}

const nearest = <Row>(rows: Row[], far: (row: Row) => number) =>
  rows.reduce((best, row) => (far(row) < far(best) ? row : best))

/** The business circle of a store, counted from 1. */
export const circleOf = (store: Point) => {
  const [name] = nearest([...MIDDLES], ([, middle]) => kilometresBetween(middle, store))
  return { circle_id: CIRCLES.indexOf(name) + 1, circle_name: name }
}

export const isInCircle = (store: Point, circle: Numeric) => circleOf(store).circle_id === Number(circle)

/*
 * Creates the merchants of a shop together with their stores. Two counters in the module hand out
 * the ids: the merchants' counter starts again for each new list, the stores' counter runs on. A
 * merchant is made first with its id, which its stores then carry as bus_id. Merchants who join
 * later go through the same function and are added to the existing list.
 */
import type { Numeric } from '../../src/common/records.ts'
import { today } from '../clock.ts'
import { picture } from '../pictures.ts'

/**
 * Never set back, so stores of different lists don't share these ids.
 */
let nextStore = 301

/**
 * The id is read before the phone number raises the counter, so the first store has id 301 and
 * phone 0571-86001301; swapping the two lines would break that pairing. Fields in given replace
 * the defaults, but the counter moves on even then.
 */
export const createStore = (given: Partial<Store> = {}): Store => ({
  id: nextStore,
  bus_id: 1,
  name: '湖滨店',
  mobile: `0571-8600${1000 + nextStore++}`,
  address: '上城区东坡路 7 号',
  lat: '30.254620',
  lng: '120.163850',
  time: [],
  start_time: today(10),
  end_time: today(21, 30),
  ...given,
})

export interface Store {
  id: number
  bus_id: number
  name: string
  mobile: string
  address: string
  lat: Numeric
  lng: Numeric
  /** Opening ranges: from, to, both in milliseconds, and what the range is for. */
  time: [number, number, string?][]
  /**
   * In seconds, unlike the ranges in time.
   */
  start_time: number
  end_time: number
  labels?: string[]
}

let nextBusiness = 1

/**
 * Each store needs a name, since it is joined to the merchant's, as in 青禾小馆·武林店. That joined name
 * comes after the spread so that it wins over the short one.
 */
const createBusiness = (
  name: string,
  motif: string,
  tone: number,
  describe: string,
  stores: Partial<Store>[],
) => {
  const id = nextBusiness++
  return {
    id,
    name,
    describe,
    logo: picture(motif, { width: 200, height: 200, tone }),
    bgimg: [picture(motif, { width: 750, height: 360, tone, text: name, banner: true })],
    viewed: 1280 + id * 317,
    store: stores.map((store) => createStore({ bus_id: id, ...store, name: `${name}·${store.name}` })),
  }
}

export type Business = ReturnType<typeof createBusiness> & {
  /** Of the merchants that themes add. */
  trade?: [name: string, motif: string]
}

/**
 * A function, so that today's hours are worked out anew for each list. Ids follow the order of the
 * calls, and other records refer to merchants by id or position: add new ones at the end.
 */
const openBusinesses = (): Business[] => [
  createBusiness('青禾小馆', '🍚', 20, '杭帮家常菜，食材当天从菜场来', [
    {
      name: '武林店',
      address: '拱墅区武林路 188 号 2 楼',
      lat: '30.268340',
      lng: '120.160270',
      // It delivers, and whoever looks at the sample at night can order, too.
      time: [[today(0) * 1000, today(23, 59) * 1000, '全天 ']],
    },
    { name: '滨江店', address: '滨江区江南大道 480 号', lat: '30.208310', lng: '120.211620' },
    { name: '西溪店', address: '西湖区文二西路 683 号', lat: '30.284900', lng: '120.078400' },
  ]),
  createBusiness('山茶与海', '☕', 28, '街角的咖啡和茶', [
    { name: '湖滨店', address: '上城区邮电路 23 号', lat: '30.251900', lng: '120.166700' },
    { name: '城西店', address: '西湖区丰潭路 380 号', lat: '30.296700', lng: '120.107600' },
  ]),
  createBusiness('栖湖酒店', '🏨', 205, '推窗是湖，出门是山', [
    {
      name: '南山路店',
      address: '上城区南山路 202 号',
      lat: '30.243000',
      lng: '120.159000',
      start_time: today(0),
      end_time: today(23, 59),
    },
  ]),
  createBusiness('湖上旅行', '⛵', 190, '游船、古镇和山路', [
    {
      name: '一公园码头',
      address: '上城区湖滨路一公园',
      lat: '30.254500',
      lng: '120.160000',
      start_time: today(8),
      end_time: today(17),
    },
  ]),
  createBusiness('木子造型', '💇', 320, '剪发要剪得合适', [
    { name: '银泰店', address: '拱墅区延安路 530 号 4 楼', lat: '30.269000', lng: '120.162500' },
    { name: '大悦城店', address: '拱墅区莫干山路 268 号', lat: '30.297900', lng: '120.117300' },
  ]),
  createBusiness('南风花集', '💐', 340, '每周一束，花从云南来', [
    { name: '工作室', address: '西湖区龙井路 1 号', lat: '30.243000', lng: '120.126000' },
  ]),
  createBusiness('山里人家', '🌰', 75, '临安、千岛湖和安吉的山货', [
    { name: '直营店', address: '临安区衣锦街 56 号', lat: '30.233900', lng: '119.724700' },
  ]),
  createBusiness('闲木手作', '🏺', 35, '半天时间，带走一件自己做的东西', [
    { name: '象山店', address: '西湖区转塘街道象山 352 号', lat: '30.157400', lng: '120.078600' },
  ]),
  createBusiness('跃动空间', '🏊', 210, '游泳、羽毛球和私教', [
    { name: '黄龙店', address: '西湖区黄龙路 1 号', lat: '30.268900', lng: '120.129800' },
    { name: '滨江店', address: '滨江区滨盛路 1777 号', lat: '30.205200', lng: '120.205700' },
  ]),
  createBusiness('净到家', '🧹', 165, '保洁、洗护和收纳，上门服务', [
    { name: '服务中心', address: '拱墅区湖墅南路 260 号', lat: '30.288000', lng: '120.155000' },
  ]),
]

/** Lets a merchant in beside the others, with one store. */
export const addBusiness = (businesses: Business[], name: string, store: Partial<Store>) => {
  // The counter is shared by all lists and may stand anywhere, so it is set from this list: after
  // ids 1 to 10 comes 11. The list must not be empty, or there is no highest id to go on from.
  nextBusiness = Math.max(...businesses.map(({ id }) => id)) + 1
  const business = createBusiness(name, '🏪', 150, '新入驻的商家', [{ name: '总店', ...store }])
  // The list gets a copy without views. Fields set later on the returned object don't reach it,
  // though both share the same store array.
  businesses.push({ ...business, viewed: 0 })
  return business
}

/** The merchants of one city; in each shop their ids follow their order here, from 1. */
export const createBusinesses = () => {
  // Without this, a second list would begin at 11, and records that name merchant 1 or 2 would
  // find nobody there.
  nextBusiness = 1
  return openBusinesses()
}

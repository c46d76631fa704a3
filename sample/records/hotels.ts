import { KINDS } from '../../src/components/goods/kinds.ts'
import { DAY, dayOf, dayText, isWeekend, today } from '../clock.ts'
import { picture } from '../pictures.ts'
import type { Shop } from '../shop.ts'
import { themeMemory } from '../theme.ts'
import { createStore, type Business } from './businesses.ts'
import { createGoods, findListing, type Listing } from './goods.ts'
import { skuOf } from './orderLines.ts'
import { keptLines } from './orders.ts'
import { cities } from './places.ts'

export interface Hotel {
  /** 1 hotel, 2 homestay. */
  type: 1 | 2
  /** Its only store has the hotel's own name. */
  merchant: Business
  area: string
  rooms: Room[]
}

export interface Room {
  listing: Listing
  /** Ids. */
  facilities: number[]
}

/** What a hotel or a room can have, by its id. */
export const FACILITIES = '免费 WiFi,含双早,免费停车,亲子设施,无边泳池,健身房,可带宠物,湖景阳台,智能窗帘,浴缸'
  .split(',')
  .map((title, index) => ({ id: index + 1, title }))

/** Type, name, area, address, steps north and east of the city's middle, lowest price, labels. */
const HOTELS: Record<string, string> = {
  杭州市: `1 云栖竹径酒店|梅家坞|西湖区梅灵南路 1 号|-62 -84|688|近景区,含双早,免费停车
    1 运河边上 City Inn 城市快捷酒店（拱宸桥地铁站大运河历史文化街区店）|拱宸桥|拱墅区桥弄街 18 号|52 -28|198|地铁 200 米,自助入住,24 小时热水,免费行李寄存,机器人送物
    1 望江国际大酒店|望江|上城区望江东路 333 号|-33 42|528|江景,健身房
    1 钱塘潮酒店|滨江|滨江区闻涛路 1786 号|-78 63|458|江景
    1 良渚光影酒店|良渚|余杭区良渚文化村 6 号|112 -105|398|
    1 西溪芦花酒店|西溪|西湖区天目山西路 402 号|6 -92|618|近景区,亲子
    1 临平星光商务酒店|临平|临平区迎宾路 505 号|146 142|168|免费停车
    1 下沙大学城青年酒店|下沙|钱塘区学林街 968 号|41 205|129|
    1 转塘艺术酒店|转塘|西湖区象山路 77 号|-118 -74|358|设计师酒店
    1 九堡客运中心酒店|九堡|上城区九环路 39 号|33 118|148|近车站
    1 闲林山水度假酒店|闲林|余杭区闲林中路 12 号|-48 -158|728|温泉,亲子
    1 半山国家森林公园酒店|半山|拱墅区半山路 88 号|78 32|318|
    2 山&海民宿|龙井|西湖区龙井村 63 号|-44 -52|498|茶园,可带宠物
    2 白乐桥的院子|灵隐|西湖区白乐桥 212 号|-30 -58|568|近景区
    2 茅家埠水边小屋|茅家埠|西湖区茅家埠 9 号|-36 -46|338|`,
  上海市: `1 外滩源上酒店|外滩|黄浦区圆明园路 128 号|12 16|1280|江景,无边泳池
    1 武康路梧桐酒店|武康路|徐汇区武康路 99 号|-24 -38|898|老洋房
    1 虹桥云端酒店|虹桥|闵行区申虹路 55 号|-38 -152|468|近车站,免费停车
    2 愚园路里弄民宿|愚园路|长宁区愚园路 1088 弄 6 号|-12 -44|428|老洋房`,
}

/** Pictures, bed, price above the hotel's lowest, how many there are, facilities. */
const ROOMS: [motifs: string[], name: string, more: number, count: number, facilities: number[]][] = [
  [['🛏️🌙', '🛁'], '标准大床房', 0, 6, [1, 2, 9]],
  [['🛏️🪟', '🌅', '🛁'], '景观双床房', 120, 3, [1, 2, 3, 5, 6, 8, 9, 10]],
  [['🛋️🌅', '🛏️'], '顶层套房', 460, 1, [1, 2, 3, 8, 10]],
]

const FOR_MEMBERS = '云栖竹径酒店'
const membersOnly = {
  member_exclusive_remark: '顶层套房留给拾光会员，开通后立即可以预定',
  member_exclusive_url: 'pages/subPages/member/active/vip_detail',
}

const createRooms = (place: number, merchant: Business, lowest: number) =>
  ROOMS.map(([motifs, name, more, count, facilities], index): Room => {
    const goods = createGoods({
      goods_id: 6001 + place * 10 + index,
      goods_name: `${name} ${merchant.name}`,
      selling_point: '15 点后入住，12 点前退房',
      motifs,
      goods_price: `${lowest + more}.00`,
      sku_count: count,
      transport_type: KINDS.room.type,
      bus_id: merchant.id,
      // The only room of its kind is booked once the hotel has confirmed it.
      ...(count === 1 && { is_reservation: 1, is_pre_shopping: 1 }),
      ...(merchant.name === FOR_MEMBERS && count === 1 && membersOnly),
    })
    return { listing: { goods, more: {} }, facilities }
  })

const createHotel = (city: string, text: string, place: number): Hotel => {
  const [head, area, address, steps, price, labels] = text.trim().split('|')
  const name = head.slice(2)
  const [north, east] = steps.split(' ').map(Number)
  const middle = cities.find((one) => one.name === city)!
  const id = 101 + place
  const motif = (head[0] === '1' ? ['🏨', '🏙️', '🌉'] : ['🏡', '🛖', '🌄'])[place % 3]
  const merchant: Business = {
    id,
    name,
    describe: `${area}的${head[0] === '1' ? '酒店' : '民宿'}，全天有人接待`,
    logo: picture(motif, { width: 200, height: 200, tone: place * 37 }),
    bgimg: [picture(motif, { width: 750, height: 360, tone: place * 37, text: name, banner: true })],
    viewed: 400 + place * 61,
    trade: ['酒店', motif],
    store: [
      createStore({
        id: 1000 + id,
        bus_id: id,
        name,
        address: `${city}${address}`,
        lat: (Number(middle.lat) + north / 1000).toFixed(6),
        lng: (Number(middle.lng) + east / 1000).toFixed(6),
        labels: labels.split(',').filter(Boolean),
        start_time: today(0),
        end_time: today(23, 59),
      }),
    ],
  }
  return { type: head[0] === '1' ? 1 : 2, merchant, area, rooms: createRooms(place, merchant, Number(price)) }
}

export const hotels = themeMemory(() =>
  Object.entries(HOTELS)
    .flatMap(([city, rows]) => rows.split('\n').map((row) => [city, row]))
    .map(([city, row], place) => createHotel(city, row, place)),
)

interface Nights {
  goodsId: number
  /** Unix seconds: the day of the arrival and that of the departure. */
  from: number
  to: number
  /** One of its choices; all of them together when left out. */
  skuId?: string
}

/** The days of a stay come in milliseconds, the first one under another name when it is an appointment too. */
export const nightsOf = ({ travel_date, time, travel_date_end: to }: Record<string, string>) => {
  const from = travel_date || time
  if (!from || !to) return undefined
  const nights = { from: Number(from) / 1000, to: Number(to) / 1000 }
  return { ...nights, count: Math.max(1, Math.round((nights.to - nights.from) / DAY)) }
}

/** In the city's hotels suites are gone on weekends, and every ninth night a party has all rooms of a kind. */
const isFullAt = (shop: Shop, { goods }: Listing, day: number) => {
  const isOfHotel = hotels(shop).some(({ merchant }) => merchant.id === Number(goods.bus_id))
  const hasParty = (Math.floor(day / DAY) + Number(goods.goods_id)) % 9 === 4
  return isOfHotel && (hasParty || (Number(goods.stock_num) === 1 && isWeekend(day)))
}

/** The stock of a room is how many there are each night. */
const roomsAt = (shop: Shop, { goodsId, skuId }: Omit<Nights, 'from' | 'to'>, day: number) => {
  const listing = findListing({ shop }, goodsId)
  if (isFullAt(shop, listing, day)) return 0
  const night = dayText(day)
  const sku = skuId ? skuOf(listing, skuId) : undefined
  const taken = shop.orders
    .filter(({ booked }) => booked && booked.from <= night && night < (booked.to ?? ''))
    .flatMap(keptLines)
    .filter((line) => line.goods_id === goodsId && (!sku || line.spec_sku_id === String(sku.spec_sku_id)))
    .reduce((sum, { count }) => sum + count, 0)
  return Math.max(0, Number((sku ?? listing.goods).stock_num) - taken)
}

/** Rooms of a kind that are free in each of these nights. */
export const freeRooms = (shop: Shop, { from, to, ...room }: Nights) => {
  const nights = Array.from(
    { length: Math.max(1, Math.round((to - from) / DAY)) },
    (_, night) => from + night * DAY,
  )
  return Math.min(...nights.map((day) => roomsAt(shop, room, day)))
}

/** The next days of a room. */
export const comingNights = (shop: Shop, goodsId: number, length: number, skuId?: string) =>
  Array.from({ length }, (_, index) => {
    const day = dayOf() + index * DAY
    return { day, left: roomsAt(shop, { goodsId, skuId }, day) }
  })

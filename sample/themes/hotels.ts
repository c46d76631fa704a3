import { KINDS } from '../../src/components/goods/kinds.ts'
import { dayText, startOf } from '../clock.ts'
import { FACILITIES, freeRooms, hotels, type Hotel, type Room } from '../records/hotels.ts'
import { cities, cityAt, kilometresBetween } from '../records/places.ts'
import { pageOf, type Call, type Theme } from '../theme.ts'
import { picture } from '../pictures.ts'

type Params = Call['params']

const dayAt = (milliseconds: string) => startOf(dayText(Number(milliseconds) / 1000))

const isFree = ({ shop, params }: Call, { listing }: Room) => {
  const { start_time: from, end_time: to, num = '1' } = params
  if (!from || !to) return true
  const nights = { goodsId: Number(listing.goods.goods_id), from: dayAt(from), to: dayAt(to) }
  return freeRooms(shop, nights) >= Number(num)
}

const matchingRooms = (call: Call, { rooms }: Hotel) => {
  const { serve_id: facility } = call.params
  return rooms.filter(
    (room) => (!facility || room.facilities.includes(Number(facility))) && isFree(call, room),
  )
}

const lowestOf = (rooms: Room[]) => Math.min(...rooms.map(({ listing }) => Number(listing.goods.goods_price)))

/** An upper bound of -1 is none. */
const isWithin = (price: number, { min_price: low = '0', max_price: high = '-1' }: Params) =>
  price >= Number(low) && (Number(high) < 0 || price <= Number(high))

/** By what `sort_type` asks for: near, far, cheap, dear. */
const ORDERS = [
  { by: 'way', step: 1 },
  { by: 'way', step: -1 },
  { by: 'price', step: 1 },
  { by: 'price', step: -1 },
] as const

const findHotels = (call: Call) => {
  const { shop, params } = call
  const city = cityAt(params)
  const here = Number(params.lat) ? { lat: params.lat, lng: params.lng } : city
  const { by, step } = ORDERS[Number(params.sort_type)] ?? {}
  const found = hotels(shop)
    .filter(({ type, merchant }) => String(type) === params.hotel_type && cityAt(merchant.store[0]) === city)
    .filter(({ merchant, area }) => `${merchant.name} ${area}`.includes(params.search ?? ''))
    .map((hotel) => ({
      hotel,
      price: lowestOf(matchingRooms(call, hotel)),
      way: kilometresBetween(here, hotel.merchant.store[0]),
    }))
    .filter(({ price }) => price < Infinity && isWithin(price, params))
  if (by) found.sort((one, other) => (one[by] - other[by]) * step)
  return found.map(({ hotel: { merchant, area }, price, way }) => {
    const [{ id, name, labels }] = merchant.store
    const image = picture(merchant.trade![1], { width: 480, height: 480, tone: (id * 37) % 360 })
    return {
      id,
      name,
      image,
      area,
      distance: `${way.toFixed(1)}km`,
      store_label_arr: { ...labels },
      goods_price: price,
    }
  })
}

const LETTERS: Record<string, string[]> = {
  热门: ['杭州市', '上海市', '苏州市', '大理市', '三亚市', '成都市'],
  B: ['北京市'],
  C: ['成都市'],
  D: ['大理市', '东莞市'],
  G: ['广州市'],
  H: ['杭州市', '湖州市'],
  J: ['嘉兴市'],
  N: ['南京市', '宁波市'],
  S: ['三亚市', '上海市', '绍兴市', '苏州市'],
  X: ['西安市', '厦门市'],
}

/** Hotels and homestays in two cities, whose rooms run out. */
export default {
  routes: {
    'goods/newHotelStore': (call) =>
      pageOf(findHotels(call), { ...call.params, listRow: call.params.list_rows }),
    'goods/serve': () => FACILITIES,
    'goods/hotelGoodsList': (call) => {
      const hotel = hotels(call.shop).find(({ merchant }) => String(merchant.id) === call.params.bus_id)
      const rows = (hotel ? matchingRooms(call, hotel) : []).map(({ listing: { goods }, facilities }) => ({
        goods_id: goods.goods_id,
        goods_name: goods.goods_name,
        image: goods.image,
        serve: FACILITIES.filter(({ id }) => facilities.includes(id)),
        goods_price: goods.goods_price,
        is_reservation: goods.is_reservation,
        transport_type: KINDS.room.type,
      }))
      return pageOf(rows, { ...call.params, listRow: call.params.list_rows })
    },
    'goods/priceRange': () => ({
      min_price: 0,
      max_price: 1500,
      transition: 50,
      list: [
        { name: '￥200以下', min_price: 0, max_price: 200 },
        { name: '￥200-500', min_price: 200, max_price: 500 },
        { name: '￥500-800', min_price: 500, max_price: 800 },
        { name: '￥800以上', min_price: 800, max_price: -1 },
      ],
    }),
    'goods/city': () =>
      Object.entries(LETTERS).map(([city, names]) => ({
        city,
        list: names.map((name) => {
          const { lat, lng } = cities.find((one) => one.name === name)!
          return { name, lat, lng }
        }),
      })),
  },
  compose(shop) {
    for (const { merchant, rooms } of hotels(shop)) {
      shop.businesses.push(merchant)
      shop.goods.push(...rooms.map(({ listing }) => listing))
    }
    shop.homeIcons.push(
      { sort: 20, title: '酒店预订', motif: '🛎️', tone: 205, route: 'pages/subPages/hotel/index' },
      { sort: 22, title: '度假酒店', motif: '🏝️', tone: 90, route: 'pages/subPages/hotel/index2' },
    )
  },
} satisfies Theme

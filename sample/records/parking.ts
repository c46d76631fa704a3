import { HOUR, MINUTE, now } from '../clock.ts'
import { themeMemory, type Call } from '../theme.ts'
import type { Store } from './businesses.ts'

/** What an hour costs, or all of them together, from one hour of the stay to another. */
export interface Rule {
  min: number
  max: number | ''
  price: string
  type: number
}

const HOURLY = 1
const STAGED = 2

const rule = (min: number, max: number | '', price: string, type = HOURLY): Rule => ({
  min,
  max,
  price,
  type,
})

/** The car parks of the stores: their areas, and what they cost. */
export const carParks = themeMemory((shop) => {
  const [restaurant, cafe] = shop.businesses
  const [store, west] = cafe.store
  const areaOf = ({ id: store_id }: Store, id: number, name: string, total: number, remain: number) => ({
    ...{ id, store_id, name, total, remain },
  })
  const templateOf = ({ id: store_id }: Store, id: number, name: string, hours: number, rules: Rule[]) => ({
    ...{ id, store_id, bus_id: cafe.id, name, is_default: id === 1 ? 1 : 0 },
    ...{ free_hours: hours, free_time: hours, rules },
  })
  return {
    areas: [
      areaOf(store, 1, '门前', 8, 2),
      areaOf(store, 2, '地下一层', 46, 17),
      areaOf(store, 3, '充电车位', 6, 0),
      areaOf(west, 4, '露天', 20, 11),
      areaOf(restaurant.store[0], 5, '后院', 12, 3),
    ],
    templates: [
      templateOf(store, 1, '工作日', 1, [rule(1, 4, '5'), rule(5, '', '8')]),
      templateOf(store, 2, '周末和节假日', 0, [
        rule(1, 2, '10', STAGED),
        rule(3, 8, '6'),
        rule(9, '', '3.5'),
      ]),
      templateOf(store, 3, '夜间包时', 0, [rule(1, 12, '20', STAGED)]),
      templateOf(west, 4, '全天', 2, [rule(1, '', '4')]),
    ],
  }
})

/** A booked parking space. */
export interface Parking {
  order_id: number
  /** Begins with "P". */
  order_no: string
  user_id: number
  /** What the desk scans. */
  code: string
  /** 0 cancelled, 1 booked, 2 the car has come in, 3 it has left. */
  status: number
  /** Of the car. */
  number: string
  store_id: number
  area_id: number
  /** Unix seconds, as all here; 0 for never. */
  created: number
  book_start_time: number
  book_end_time: number
  begin_time: number
  end_time: number
}

/** The newest first. */
export const parkings = themeMemory(({ users: [driver], businesses: [, cafe] }): Parking[] => [
  {
    ...{ order_id: 9101, order_no: 'P2026122300017', user_id: driver.user_id, code: 'PARK0001', status: 1 },
    ...{ number: '浙A·8F623', store_id: cafe.store[0].id, area_id: 1, created: now() - 70 * MINUTE },
    ...{ book_start_time: now() - 10 * MINUTE, book_end_time: now() + 110 * MINUTE },
    ...{ begin_time: 0, end_time: 0 },
  },
])

/** The car comes in with the first write-off and leaves with the second. */
export const moveCar = (parking: Parking) =>
  Object.assign(
    parking,
    parking.status === 1 ? { status: 2, begin_time: now() } : { status: 3, end_time: now() },
  )

/** "1小时20分钟", nothing for a car that has not come. */
export const stayOf = ({ begin_time: from, end_time: to }: Parking) => {
  if (!from) return ''
  const stay = (to || now()) - from
  const hours = Math.floor(stay / HOUR)
  return `${hours ? `${hours}小时` : ''}${Math.floor((stay % HOUR) / MINUTE)}分钟`
}

/** What a car park charges when nobody says otherwise. */
export const tariffOf = (call: Pick<Call, 'shop'>, storeId: number) =>
  carParks(call.shop).templates.find(({ store_id, is_default }) => store_id === storeId && is_default)

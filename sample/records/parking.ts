import { dayText, HOUR, MINUTE, now, timeText } from '../clock.ts'
import { cents, money } from '../prices.ts'
import type { Shop } from '../shop.ts'
import { Refusal, themeMemory, type Call } from '../theme.ts'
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
  const [restaurant, cafe, hotel, , , , , , sports] = shop.businesses
  const [store, west] = cafe.store
  const areaOf = ({ id: store_id }: Store, id: number, name: string, total: number, remain: number) => ({
    id,
    store_id,
    name,
    total,
    remain,
  })
  const templateOf = ({ id: store_id }: Store, id: number, name: string, hours: number, rules: Rule[]) => ({
    id,
    store_id,
    bus_id: cafe.id,
    name,
    is_default: id === 1 ? 1 : 0,
    free_hours: hours,
    free_time: hours,
    rules,
  })
  return {
    areas: [
      areaOf(store, 1, '门前', 8, 2),
      areaOf(store, 2, '地下一层', 46, 17),
      areaOf(store, 3, '充电车位', 6, 0),
      areaOf(west, 4, '露天', 20, 11),
      areaOf(restaurant.store[0], 5, '后院', 12, 3),
      areaOf(hotel.store[0], 6, '访客车位', 30, 9),
      areaOf(sports.store[0], 7, '东门地面', 60, 0),
      areaOf(sports.store[0], 8, '地下二层', 160, 74),
      areaOf(sports.store[1], 9, '园区', 40, 12),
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
      templateOf(sports.store[0], 5, '全天', 1, [rule(1, 3, '6'), rule(4, 10, '30', STAGED)]),
    ],
  }
})

type Tariff = ReturnType<typeof carParks>['templates'][number]

/** A booked parking space. */
export interface Parking {
  order_id: number
  /** Begins with "P". */
  order_no: string
  user_id: number
  /** What the desk scans when the car comes in; on its way out it has another. */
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
  /** The prices of its arrival, if the store has changed them since; null if it had none. */
  tariff?: Tariff | null
  /** When it was paid last. */
  paid: number
  pay_type: string
  /** What has been paid, in cents. */
  price: number
  /** What a coupon of the store takes off, in cents. */
  saved: number
  invoice: { invoice_id: number; status: number }[]
}

let nextId = 45_001

export const createParking = (given: Partial<Parking> = {}): Parking => {
  const order_id = nextId++
  return {
    order_id,
    order_no: `P${dayText(given.created).replaceAll('-', '')}${order_id}`,
    user_id: 0,
    code: `88${String(order_id - 45_000).padStart(9, '0')}`,
    status: 1,
    number: '浙A8F623',
    store_id: 0,
    area_id: 0,
    created: now(),
    book_start_time: now(),
    book_end_time: now() + 2 * HOUR,
    begin_time: 0,
    end_time: 0,
    paid: 0,
    pay_type: '',
    price: 0,
    saved: 0,
    invoice: [],
    ...given,
  }
}

/** The newest first. */
export const parkings = themeMemory(({ users: [driver], businesses: [, cafe] }): Parking[] => [
  createParking({
    user_id: driver.user_id,
    code: '88000000001',
    store_id: cafe.store[0].id,
    area_id: 1,
    created: now() - 70 * MINUTE,
    book_start_time: now() - 10 * MINUTE,
    book_end_time: now() + 110 * MINUTE,
  }),
])

const exitCode = ({ code }: Parking) => `9${code.slice(1)}`

/** What the desk takes next, or has taken last. */
export const deskCode = (parking: Parking) => (parking.status > 1 ? exitCode(parking) : parking.code)

export const findParking = ({ shop }: Pick<Call, 'shop'>, code: string | undefined) =>
  parkings(shop).find((parking) => code && [parking.code, exitCode(parking)].includes(code))

/** "1小时20分钟", nothing for a car that has not come. */
const stayOf = ({ begin_time: from, end_time: to }: Parking) => {
  if (!from) return ''
  const stay = (to || now()) - from
  const hours = Math.floor(stay / HOUR)
  return `${hours ? `${hours}小时` : ''}${Math.floor((stay % HOUR) / MINUTE)}分钟`
}

/** What a car park charges when nobody says otherwise. */
export const tariffOf = ({ shop }: Pick<Call, 'shop'>, storeId: number) => {
  const own = carParks(shop).templates.filter(({ store_id }) => store_id === storeId)
  return own.find(({ is_default }) => is_default) ?? own[0]
}

const tariffFor = (call: Pick<Call, 'shop'>, { tariff, store_id }: Parking) =>
  tariff === undefined ? tariffOf(call, store_id) : tariff

/** Before prices change: cars that have come in pay as they did then. */
export const keepTariffs = (shop: Shop) => {
  for (const car of parkings(shop).filter(({ begin_time }) => begin_time)) {
    const tariff = tariffFor({ shop }, car)
    car.tariff = tariff ? { ...tariff } : null
  }
}

/** What the stay costs so far, in cents: each hour that has begun counts; the first is the one after the free ones. */
export const feeOf = (call: Pick<Call, 'shop'>, parking: Parking) => {
  const tariff = tariffFor(call, parking)
  const stay = parking.begin_time && Math.ceil(((parking.end_time || now()) - parking.begin_time) / HOUR)
  const hours = stay - Number(tariff?.free_hours)
  if (!tariff || hours <= 0) return 0
  return tariff.rules.reduce((sum, { min, max, price, type }) => {
    const within = Math.max(0, Math.min(hours, Number(max) || hours) - min + 1)
    return sum + cents(price) * (type === STAGED ? Math.min(1, within) : within)
  }, 0)
}

/** Minutes for which a car that has been paid for may still stay. */
const TIME_TO_LEAVE = 20

/** In cents. Whoever stays too long after he has paid owes the hours that have begun since. */
export const owedFor = (call: Pick<Call, 'shop'>, parking: Parking) => {
  const { paid, price, saved, status } = parking
  if (paid && (status === 3 || now() <= paid + TIME_TO_LEAVE * MINUTE)) return 0
  return Math.max(0, feeOf(call, parking) - saved - price)
}

/** Spaces for further cars. When a merchant takes spaces away, more cars may stand there than fit: `remain` is below 0. */
export const freeIn = ({ remain }: { remain: number }) => Math.max(0, remain)

/** For the next car. */
export const freeSpace = (shop: Shop, { area_id }: Parking) => {
  const area = carParks(shop).areas.find(({ id }) => id === area_id)
  if (area) area.remain++
}

/** The car comes in with its first code and leaves with the second; what it still owes is paid at the desk. */
export const moveCar = (shop: Shop, parking: Parking, code: string) => {
  if (!parking.status) throw new Refusal('该预约已取消或已过期')
  if (![1, 2].includes(parking.status) || code !== deskCode(parking)) throw new Refusal('该核销码已使用')
  if (parking.status === 1) {
    parking.status = 2
    parking.begin_time = now()
    return
  }
  const owed = owedFor({ shop }, parking)
  if (owed) Object.assign(parking, { price: parking.price + owed, paid: now(), pay_type: 'admin' })
  parking.status = 3
  parking.end_time = now()
  freeSpace(shop, parking)
}

/** Whoever has paid and stays may have to pay more: only then is it certain what his invoice is about. */
export const isPaidFor = ({ paid, status }: Parking) => paid > 0 && status === 3

const STATES = ['已取消', '已预约', '已入场', '已离场']

/** As its driver, the merchant and the desk get to see it. */
export const parkingRecord = (call: Pick<Call, 'shop'>, parking: Parking) => {
  const { shop } = call
  const { status, store_id, area_id, code, created, paid, saved, begin_time, end_time, invoice } = parking
  const store = shop.businesses.flatMap((business) => business.store).find(({ id }) => id === store_id)
  const owed = owedFor(call, parking)
  const price = owed || parking.price ? money(owed || parking.price) : ''
  const isFirst = !paid && saved > 0
  const isOver = status === 0 || status === 3
  const shows = (isShown: boolean) => (isShown ? 1 : 0)
  return {
    order_id: parking.order_id,
    order_no: parking.order_no,
    number: parking.number,
    status,
    invoice,
    order_status: STATES.map((text, value) => ({ text, value: shows(value === status) })),
    pay_status: paid ? 20 : 10,
    leave_status: shows(paid > 0 && owed > 0),
    pay_type: parking.pay_type,
    pay_price: isFirst ? '0.00' : price,
    total_price: price && money((owed || parking.price) + saved),
    coupon_price: price && money(saved),
    integral_rebate_money: '0.00',
    create_time: timeText(created),
    book_start_time: parking.book_start_time,
    book_end_time: parking.book_end_time,
    begin_time: begin_time || '',
    end_time: end_time || '',
    pay_time: paid || '',
    stay_time: stayOf(parking),
    parking_fee: { free_hours: tariffFor(call, parking)?.free_hours, stay_time: stayOf(parking) },
    store: { ...store, after_pay_expire: TIME_TO_LEAVE },
    area: { name: carParks(shop).areas.find(({ id }) => id === area_id)?.name },
    vercode: [
      { code, check_status: isOver && !begin_time ? 3 : shows(status > 1) },
      { code: exitCode(parking), check_status: isOver && !begin_time ? 3 : shows(status === 3) },
    ].map((one) => ({ ...one, end_time: '-1', is_give: 0 })),
    app_show_button: [
      { event: 'cancel', text: '取消预约', value: shows(status === 1) },
      { event: 'pay', text: '去支付', value: shows(status === 2 && owed > 0) },
      { event: 'invoiceApply', text: '申请发票', value: shows(isPaidFor(parking) && !invoice.length) },
      { event: 'invoiceDetail', text: '查看发票', value: shows(invoice.length > 0) },
    ],
  }
}

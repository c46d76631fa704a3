/*
 * Lets users find a car park, book a slot in one of its areas, pay, cancel and ask for an invoice,
 * and lets staff list and cancel orders of their stores. A booking passes the store, area and slot
 * checks and becomes a parking in the shop's list; later routes fetch it through findOrder, which
 * decides who may touch it. Status 1 is booked, 2 inside, 3 left and 0 called off, and only a
 * booked one can be called off. Calling off also gives the space back, so both steps belong
 * together.
 */
import { DAY, dayText, HOUR, MINUTE, now, startOf } from '../clock.ts'
import { payFor } from '../payments.ts'
import { picture } from '../pictures.ts'
import { qrCode } from '../qrCodes.ts'
import type { Store } from '../records/businesses.ts'
import { shownCode } from '../records/orders.ts'
import {
  carParks,
  createParking,
  feeOf,
  freeIn,
  freeSpace,
  isPaidFor,
  owedFor,
  parkingRecord,
  parkings,
  tariffOf,
  type Parking,
} from '../records/parking.ts'
import { createSale } from '../records/otherSales.ts'
import { distanceTo } from '../records/places.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, once, pageOf, Refusal, type Call, type Theme } from '../theme.ts'
import { needPost, storesInSight, worksAt } from './backOffice.ts'
import { createInvoice } from './invoices.ts'
import { REGIONS } from './site.ts'

const HOURS = [8, 10, 12, 14, 16, 18, 20, 22, 23, 24].map((hour) => `${String(hour).padStart(2, '0')}:00`)
/**
 * Pairs each hour with the next: 08:00 to 10:00 comes first, 23:00 to 24:00 last. Dropping the
 * first hour shifts the index by one, so HOURS[index] is the start that belongs to end.
 */
const SLOTS = HOURS.slice(1).map((end, index) => [HOURS[index], end])

/** Stores where cars can stand. */
const storesWithSpaces = ({ shop }: Call) => {
  const { areas } = carParks(shop)
  const stores = shop.businesses.flatMap(({ store }) => store)
  return stores.filter(({ id }) => areas.some(({ store_id }) => store_id === id))
}

const needCarPark = (call: Call) => {
  const store = storesWithSpaces(call).find(({ id }) => String(id) === call.params.store_id)
  if (!store) throw new Refusal('停车场不存在或已关闭', 2)
  return store
}

const findOrder = (call: Call) => {
  const { user_id } = needUser(call)
  const parking = parkings(call.shop).find(({ order_id: id }) => String(id) === call.params.order_id)
  // Staff of the store pass as well as the owner. A foreign order gets the same refusal as an
  // unknown one, so the reply doesn't tell whether it exists.
  if (!parking || (parking.user_id !== user_id && !worksAt(call, parking.store_id)))
    throw new Refusal('订单不存在')
  return parking
}

/** Somebody else can have the space. */
const callOff = (shop: Shop, parking: Parking) => {
  parking.status = 0
  freeSpace(shop, parking)
}

const cancel = (call: Call) => {
  const parking = findOrder(call)
  // Keeps a space from being freed twice, since callOff moves the status away from 1.
  if (parking.status !== 1) throw new Refusal('车辆已入场或订单已取消')
  callOff(call.shop, parking)
  return new Done('已取消')
}

/**
 * isShown sets whose parkings may appear, and the request can only narrow that down. A missing
 * filter lets everything through, and status '0' still counts as a filter because it is a
 * non-empty string.
 */
const listOf = (call: Call, isShown: (parking: Parking) => boolean) => {
  const { number = '', status, start_time: day } = call.params
  const rows = parkings(call.shop)
    .filter(isShown)
    .filter((one) => one.number.includes(number) && (!status || String(one.status) === status))
    .filter(({ book_start_time: start }) => !day || dayText(start) === day)
  return pageOf(
    rows.map((one) => parkingRecord(call, one)),
    { ...call.params, listRow: '10' },
  )
}

const busOf = ({ businesses }: Shop, storeId: number) =>
  businesses.find(({ store }) => store.some(({ id }) => id === storeId))?.id ?? 0

export const payParking = (call: Call) => {
  const parking = findOrder(call)
  const [price, time] = [owedFor(call, parking), now()]
  // Refuses only when something was paid and nothing more is owed. A further amount can still be
  // paid later, and a stay that costs 0 passes once so that paid gets set.
  if (parking.paid && !price) throw new Refusal('订单已支付，请勿重复支付')
  // The shop may hear of it late: the time to leave runs from the payment.
  const before = parking.price
  // Compares with the price seen when the payment began. If two payments of 1000 start at price 0,
  // the first settles to 1000 and the second finds 1000 instead of 0 and is refused. The amount is
  // added, not set, because an earlier payment may already be in the price.
  const settle = () => {
    if (parking.price !== before) throw new Refusal('停车费已经付过了')
    parking.price += price
    parking.paid = time
    parking.pay_type = call.params.pay_type ?? 'balance'
  }
  const { order_id, store_id, number } = parking
  const bus_id = busOf(call.shop, store_id)
  return payFor(call, price, `停车费 ${number}`, settle, { order_id, bus_id, store_id })
}

const row = (call: Call, store: Store) => ({
  id: store.id,
  name: `${store.name}停车场`,
  distance_format: `${distanceTo(call, store)}km`,
})

/** Finding a space for the car, and what becomes of it. */
export default {
  routes: {
    'parking.Index/lists': (call) => {
      const { name = '', district = '' } = call.params
      // An unknown district falls back to an empty prefix, which every address starts with.
      // Sorting parses the number out of the text, as plain text order would put 10km before 2km.
      const rows = storesWithSpaces(call)
        .filter((store) => store.name.includes(name) && store.address.startsWith(REGIONS[district] ?? ''))
        .map((store) => row(call, store))
        .sort((one, other) => parseFloat(one.distance_format) - parseFloat(other.distance_format))
      return pageOf(rows, { ...call.params, listRow: '10' })
    },
    'parking.Index/store': (call) => {
      const store = needCarPark(call)
      const tariff = tariffOf(call, store.id)
      return {
        ...row(call, store),
        quaimg: ['🅿️🚗', '🚙', '🚕'].map((motif) => picture(motif, { width: 750, height: 400 })),
        template: tariff ? { ...tariff, rules: JSON.stringify(tariff.rules) } : null,
        book_time_list: SLOTS,
      }
    },
    'parking.index/getParkingSpace': (call) => {
      const { id: store } = needCarPark(call)
      return carParks(call.shop)
        .areas.filter(({ store_id }) => store_id === store)
        .map((area) => ({ area_id: area.id, name: area.name, remain: String(freeIn(area)) }))
    },
    'parking.index/book': once((call) => {
      const { user_id } = needUser(call)
      const { number, area_id, time = '' } = call.params
      const { id: store_id } = needCarPark(call)
      const { areas } = carParks(call.shop)
      const area = areas.find((one) => one.store_id === store_id && String(one.id) === area_id)
      if (!number) throw new Refusal('请填写车牌号')
      if (!area || !freeIn(area)) throw new Refusal('该区域已约满，请选择其他区域')
      // Time holds the day and the start of a slot, separated by a space. The hour must equal a
      // slot's start exactly, so 09:00 finds nothing.
      const [day, hour] = time.split(' ')
      const [from, to] = SLOTS.find(([one]) => one === hour) ?? []
      // parseInt reads just the hour: '08:00' gives 8 hours after the start of the day, and
      // '24:00' gives the midnight that ends it.
      const at = (text = '') => startOf(day) + parseInt(text) * HOUR
      // A slot that is already running can be booked until its end, so 08:00 to 10:00 is still
      // open at 09:30. The negated comparison also refuses a day that yields NaN.
      if (!from || !(at(to) > now())) throw new Refusal('该时段不可预约')
      // Comes after the last refusal, so a rejected booking doesn't use up a space.
      area.remain--
      const book = { book_start_time: at(from), book_end_time: at(to) }
      const parking = createParking({ user_id, number, store_id, area_id: area.id, ...book })
      parkings(call.shop).unshift(parking)
      return { id: parking.order_id }
    }),
    'parking.index/orderDetail': (call) => parkingRecord(call, findOrder(call)),
    'parking.index/qrcode': (call) => {
      const { order_id, code } = findOrder(call)
      return qrCode(shownCode(order_id, code, call.origin))
    },
    'parking.index/orderList': (call) => {
      const { user_id } = needUser(call)
      return listOf(call, (one) => one.user_id === user_id)
    },
    'parking.merchant/orders': (call) => {
      const stores = storesInSight(call, needPost(call), call.params.store_id)
      return listOf(call, ({ store_id }) => stores.some(({ id }) => id === store_id))
    },
    'parking.index/cancel': cancel,
    'parking.merchant/patchOrderCancel': cancel,
    'parking.index/invoiceApply': (call) => {
      const parking = findOrder(call)
      if (!isPaidFor(parking)) throw new Refusal('付款并离场后才能申请发票')
      if (parking.invoice.length) throw new Refusal('该订单已申请过发票')
      const invoice_id = createInvoice(call)
      // The entry makes the length check above refuse a second application.
      parking.invoice = [{ invoice_id, status: 0 }]
      return invoice_id
    },
  },
  /** Whoever hasn't come in his time doesn't come any more. */
  pass(shop) {
    // Only booked cars are touched; those already inside may stay beyond their slot.
    for (const car of parkings(shop)) if (car.status === 1 && now() > car.book_end_time) callOff(shop, car)
  },
  compose({ homeIcons }) {
    homeIcons.push({
      sort: 28,
      title: '预约停车',
      motif: '🅿️',
      tone: 215,
      route: 'pages/subPages/parking/index',
    })
  },
  history(shop) {
    const [{ user_id }] = shop.users
    // Takes the second business, so the shop needs at least two, and that one needs a store.
    const [, cafe] = shop.businesses
    const own = { user_id, store_id: cafe.store[0].id, area_id: 2 }
    // The one that is booked for today has been there before all others.
    const all = parkings(shop)
    // Counts back from now: stay(0, 3) began 3 hours ago, was created 4 hours ago and its booked
    // time ended 1 hour ago.
    const stay = (days: number, hours: number) => {
      const begin_time = now() - days * DAY - hours * HOUR
      return {
        created: begin_time - HOUR,
        book_start_time: begin_time,
        book_end_time: begin_time + 2 * HOUR,
        begin_time,
      }
    }
    // Twelve finished stays, three days apart. Index 1 began 5 days and 3.5 hours ago, was paid
    // 2.5 hours later and left 5 minutes after that.
    const left = Array.from({ length: 12 }, (_, index) => {
      const hours = [1.7, 2.5, 3.2, 1.4][index % 4]
      const times = stay(index * 3 + 2, hours + (index % 5))
      const paid = Math.round(times.begin_time + hours * HOUR)
      const end_time = paid + (4 + (index % 3)) * MINUTE
      // The fee is worked out on a stay that ends at the payment; the real end_time, some minutes
      // later, is put in afterwards.
      const parking = createParking({ ...own, ...times, end_time: paid, status: 3, pay_type: 'wechat' })
      return { ...parking, price: feeOf({ shop }, parking), paid, end_time }
    })
    // Paid two hours ago, 2.5 hours into the stay, and still inside.
    const late = createParking({ ...own, ...stay(0, 4.5), status: 2, number: '浙B2K975', pay_type: 'wechat' })
    all.push(
      createParking({ ...own, ...stay(0, 3), status: 2, number: '浙AD12345', saved: 300 }),
      { ...late, price: 1000, paid: now() - 2 * HOUR },
      createParking({ ...own, ...stay(1, 0), status: 0, begin_time: 0 }),
      ...left,
    )
    // Each parking with a price gets a matching sale dated at its payment; one without a price
    // gets none.
    for (const { order_id, number, store_id, price, paid, pay_type } of all.filter((one) => one.price)) {
      const sale = { order_id, user_id, price, paid, pay_type, created: paid }
      createSale(shop, { ...sale, store_id, bus_id: busOf(shop, store_id), title: `停车费 ${number}` })
    }
  },
} satisfies Theme

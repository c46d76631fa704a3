/*
 * Shows where an order is, either as a parcel's list of events or as a courier's place on a map.
 * Nothing moves by itself: the parcel's events follow from the time since sending, and the courier
 * advances one step with each map request, counted per shop and order id. Reaching the last step
 * can write `arrived` into the order, so asking changes what later requests see.
 */
import { HOUR, MINUTE, now, timeText } from '../clock.ts'
import { courierStep, courierText, ownOrder } from '../records/orders.ts'
import { inTown, kilometresBetween } from '../records/places.ts'
import { themeMemory, type Call, type Theme } from '../theme.ts'
import { isSentByHand } from './backOffice.ts'
import { findReadable } from './orders.ts'

/** Each question finds the courier a little nearer. */
const rides = themeMemory(() => new Map<string, number>())
const LAST_STEP = 12

const rideOf = (call: Call) => {
  const order = ownOrder(call)
  const asked = (rides(call.shop).get(call.params.order_id) ?? 0) + 1
  rides(call.shop).set(call.params.order_id, asked)
  // Whoever sends his couriers by hand says himself when they are there.
  if (asked >= LAST_STEP && order.shipped && !isSentByHand(call.shop, order)) order.arrived ??= now()
  // The share of the way that is left. The third question gives 1 - 3/12 = 0.75, which puts the
  // rider 0.0135 degrees of latitude from the door. The cap at 11 keeps 1/12 left until the order
  // has arrived or been received, however often one asks.
  const rest = order.arrived || order.received ? 0 : 1 - Math.min(LAST_STEP - 1, asked) / LAST_STEP
  const home = inTown(order.address ?? {})
  const [lat, lng] = [Number(home.lat), Number(home.lng)]
  const rider = { lat: lat - rest * 0.018, lng: lng + rest * 0.022 }
  return {
    status: courierStep(order),
    status_text: courierText(order),
    type: 1,
    real_name: '陈师傅',
    mobile: '13900000001',
    add_time: order.created,
    goto_time: order.arrived || order.received || now(),
    end_lat: lat,
    end_lng: lng,
    latitude: rider.lat,
    longitude: rider.lng,
    width: kilometresBetween(rider, home).toFixed(3),
  }
}

/** Where a purchase is that is on its way: with a parcel service, or with a courier of the city. */
export default {
  routes: {
    'user.order/express': (call) => {
      const order = findReadable(call)
      const sent = order.shipped || order.created
      const company = order.parcel?.company ?? '城市快递'
      // Stays 0 until the order is received, and is at most 16 hours after sending.
      const signed = Math.min(order.received, sent + 16 * HOUR)
      // Newest first, in minutes after sending. For an order received after 6 hours, the filter
      // below keeps the signature and the steps at 5 hours and 1 minute, and drops those at 13 and
      // 15 hours.
      const events = [
        ...(signed ? [['【杭州市】快件已签收', (signed - sent) / MINUTE] as const] : []),
        ['【杭州市】派送员 陈师傅（13900000001）正在为您派送，请保持电话畅通', 15 * 60],
        ['【杭州市】快件已到达 文三路营业点', 13 * 60],
        ['【杭州市】快件离开 城北转运中心，已发往 文三路营业点', 5 * 60],
        [`【杭州市】商家已交件，快件由 ${company} 揽收`, 1],
      ] as const
      return {
        express: {
          expressName: company,
          LogisticCode: order.parcel?.number ?? `SG${order.order_no.slice(-10)}`,
          address: order.address,
          time: timeText(order.created),
          Traces: events
            .filter(([, minutes]) => sent + minutes * MINUTE <= (signed || now()))
            .map(([AcceptStation, minutes]) => ({
              AcceptTime: timeText(sent + minutes * MINUTE),
              AcceptStation,
            })),
          goods: order.lines.map(({ goods_name, image }) => ({ goods_name, image: image[0] })),
        },
      }
    },
    'citydelivery.Index/getOrderDetailMap': rideOf,
  },
} satisfies Theme

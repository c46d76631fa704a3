/*
 * Turns a delivery record into what the page shows: the card's texts and switches, the map's
 * markers and the points it has to frame. The status decides what is visible, by way of the lists
 * of states below. The type decides which members describe the courier on the card and on his
 * marker. Nothing is stored here, so each new record can simply be passed through again.
 */
import { dateFormat } from '@/common/dates'
import type { Point } from '@/common/place'
import { isSame, toNumber } from '@/common/values'
import { isPlaced, type MapMarker } from '@/components/map/mapPoints'
import type { Delivery } from './api'

/**
 * Card and markers both ask this list, so the courier appears and disappears in both at once.
 */
const WITH_COURIER = ['wait_to_shop', 'accepted', 'geted']
const DELIVERED = ['gotoed', 'completed']
/**
 * Includes gotoed, for which the card still offers the receipt button.
 */
const ENDED = [...DELIVERED, 'cancel']

/**
 * A missing status becomes the text "undefined", which is in none of the lists.
 */
const isIn = (states: string[], { status }: Delivery) => states.includes(String(status))

/** Nothing changes any more. */
export const hasEnded = (delivery: Delivery) => isIn(ENDED, delivery)

export const distanceToBuyer = ({ width }: Delivery) => {
  // Rounded to whole metres before the unit is chosen: 0.9996 becomes 1 and reads "1km", where
  // rounding later would give "1000m".
  const kilometres = Math.round(toNumber(width) * 1000) / 1000
  return kilometres < 1 ? `${Math.round(kilometres * 1000)}m` : `${kilometres}km`
}

/** What the card over the map says. */
export const cardOf = (delivery: Delivery) => {
  const { status, status_text, add_time, goto_time, type } = delivery
  const isDelivered = isIn(DELIVERED, delivery)
  const time = isDelivered ? `送达时间： ${dateFormat(goto_time)}` : `下单时间： ${dateFormat(add_time)}`
  const isSecond = isSame(type, 2)
  return {
    title: status_text ?? '',
    timeStr: status ? time : '',
    riderName: (isSecond ? delivery.begin_username : delivery.real_name) ?? '',
    phone: String((isSecond ? delivery.begin_phone : delivery.mobile) ?? ''),
    riderVisible: isIn(WITH_COURIER, delivery),
    btnReceivingVisible: status === 'gotoed',
  }
}

/**
 * Either member may be missing, hence the Partial; the results go through isPlaced before they
 * reach the map.
 */
const point = (lat: Delivery['latitude'], lng: Delivery['latitude']) => ({ lat, lng }) as Partial<Point>

const courierOf = (delivery: Delivery) =>
  isSame(delivery.type, 2)
    ? point(delivery.begin_lat, delivery.begin_lng)
    : point(delivery.latitude, delivery.longitude)

/** The courier while he is under way, and the address; whatever has no place yet is left out. */
export const markersOf = (delivery: Delivery): MapMarker[] => {
  const courier = {
    id: 'courier',
    name: '骑手',
    ...courierOf(delivery),
    label: `距离您${distanceToBuyer(delivery)}`,
    picture: 'static/images/order/rider.png',
    size: [45, 45],
  }
  const address = {
    id: 'address',
    name: '收货地址',
    ...point(delivery.end_lat, delivery.end_lng),
    picture: 'static/images/order/receiver.png',
    size: [36, 45],
  }
  // The address is a candidate in every state, the courier only while he is under way.
  const markers = [...(isIn(WITH_COURIER, delivery) ? [courier] : []), address]
  return markers.filter((marker) => isPlaced(marker)) as MapMarker[]
}

/**
 * Reads latitude and longitude whatever the type, unlike courierOf.
 */
export const frameOf = ({ latitude, longitude, end_lat, end_lng }: Delivery) =>
  [point(latitude, longitude), point(end_lat, end_lng)].filter((one) => isPlaced(one))

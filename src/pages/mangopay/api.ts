import { app } from '@/common/app'
import type { Numeric, State } from '@/common/records'
import { withLists } from '@/common/values'

export interface CinemaOrder {
  order_number?: string
  /** -1 refunded, 0 unpaid, 1 paid. */
  pay_state?: State<-1 | 0 | 1>
  cinema_name?: string
  /** The back end's own spelling. */
  cinema_addres?: string
  film_name?: string
  film_img?: string
  show_version_type?: string
  hall_name?: string
  seat_data?: { seat_id: Numeric; position_seat: string }[]
  final_price?: Numeric
  ticket_num?: Numeric
  phone?: string
  created_at?: Numeric
  time1?: string
  time2?: string
}

/** Nothing when there is no such order: nobody pays for it. */
export const fetchCinemaOrder = async (order_number: string) => {
  const { data } = await app._postP<CinemaOrder | null>('movie.Movie/movieOrderDetails', { order_number })
  return data?.order_number ? withLists(data, 'seat_data') : null
}

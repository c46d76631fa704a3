import { app } from '@/common/app'
import { isRefusal } from '@/common/lostConnection'
import { messageOf } from '@/common/messages'
import type { Numeric } from '@/common/records'
import type { Answer, Params } from '@/common/requests'

/** Who brought the merchant to the platform. */
export interface Salesman {
  /** Empty: nobody yet. */
  salesman_id?: Numeric
  /** A salesman scans it to be bound. */
  qrcode?: string
  real_name?: string
  real_mobile?: Numeric
  create_time?: string
  /** -1: for good. */
  expire_time?: Numeric
}

export const fetchSalesman = async (bus_id: Numeric) =>
  (await app._getP<Salesman | null>('salesman.Salesman/businessSalesman', { bus_id })).data ?? {}

const PRIZE_ROUTES = {
  lottery: 'luck.luck/checkLuckCode',
  likes: 'praise.Praise/prizeWriteOff',
  blessing: 'blessing.blessing/prizeWriteOff',
}

export type PrizeKind = keyof typeof PRIZE_ROUTES

export interface PrizeAnswer {
  isDone: boolean
  message: string
}

/** A refusal is an answer too, and comes once the person has read it. Rejects when nothing has been decided. */
export const writeOffPrize = (kind: PrizeKind, prize: Params) =>
  new Promise<PrizeAnswer>((resolve, reject) => {
    app._get(
      PRIZE_ROUTES[kind],
      prize,
      ({ msg }) => resolve({ isDone: true, message: msg || '核销成功' }),
      ({ data }) => resolve({ isDone: false, message: messageOf(data as Answer) }),
      (report) => {
        const body = 'data' in report ? (report.data as Partial<Answer>) : undefined
        if (!isRefusal(body) || body?.code !== 0) reject(body)
      },
    )
  })

/** The ticket of a campaign's prize; gives what the back end says of it. */
export const writeOffTicket = async (assist_help_id: string, user_id = '') =>
  ((await app._postP('assist.Assist/prizeWriteOff', { assist_help_id, user_id })) as Answer).msg ?? ''

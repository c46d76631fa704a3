import { app } from '@/common/app'
import { asSender } from '@/common/asker'
import { untilShort } from '@/common/pagedList'
import type { Numeric, PageOf, State } from '@/common/records'
import { expectRecord, withLists } from '@/common/values'

/** A merchant whom the salesman has brought in. */
export interface BoundMerchant {
  bus_id?: Numeric
  bus_name?: string
  logo?: string
  expire_time?: Numeric
  /** -1: for good. */
  bind_time?: Numeric
  income?: Numeric
}

export interface SalesmanCentre {
  sum_income?: Numeric
  day_income?: Numeric
  /** Withdrawn so far. */
  tx_money?: Numeric
  money?: Numeric
  setting?: { is_withdraw?: Numeric }
  business?: BoundMerchant[]
  /** HTML. */
  explain?: string
}

/** He may have gone on to the next merchant by the time that he is refused. */
export const bindMerchant = (bus_id: string) =>
  asSender(() => app._getP('salesman.Salesman/businessBindSalesman', { bus_id }))

export const fetchCentre = async () => {
  const { data } = await app._getP<SalesmanCentre | null>('salesman.Salesman/salesmanCenter')
  return withLists(data, 'business') ?? {}
}

export interface SalesmanForm {
  real_name: string
  real_mobile: string
  /** Codes of the region. */
  prce: string
  city: string
  area: string
  detail_address: string
}

export interface SalesmanApplication extends Partial<SalesmanForm> {
  /** 1 under review, 2 approved, 3 rejected. */
  status?: State<1 | 2 | 3>
  reject?: string
  /** HTML. */
  explain?: string
}

export const fetchApplication = async () =>
  (await app._getP<SalesmanApplication | null>('salesman.Salesman/getApply')).data ?? {}

export const sendApplication = (form: SalesmanForm) => app._postP('salesman.Salesman/apply', { ...form })

export interface FlowRecord {
  id?: Numeric
  /** 1 came in, 2 went out. */
  type?: Numeric
  content?: string
  create_time?: string
  update_money?: Numeric
  after_money?: Numeric
}

export interface SettlementRecord {
  id?: Numeric
  order_no?: Numeric
  goods_name?: string
  image?: string
  create_time?: string
  settlement_money?: Numeric
}

const ROWS = 20

const fetchRows = async <Row>(route: string, page: number, query: Record<string, unknown>) => {
  const { data } = await app._getP<PageOf<Row> | null>(route, { page, list_rows: ROWS, ...query })
  return untilShort(data?.data, page, ROWS)
}

export const fetchFlows = (page: number, query: { time: number; key: string; type: number }) =>
  fetchRows<FlowRecord>('salesman.Salesman/waterLists', page, query)

export const fetchSettlements = (page: number, query: { key: string }) =>
  fetchRows<SettlementRecord>('salesman.Salesman/settlementLists', page, query)

export interface SalesmanSetting {
  salesman_money?: Numeric
  /** What the operator calls it. */
  str?: string
  tx_min_price?: Numeric
  /** The fee, in percent. */
  tx_min_rate?: Numeric
  tx_type?: string[] | string
  /** HTML. */
  tx_explain?: string
}

export const fetchSalesmanSetting = async () =>
  expectRecord((await app._getP<SalesmanSetting | null>('salesman.Salesman/salesmanSetting')).data)

export const withdrawEarnings = (apply_money: string, type: number) =>
  app._getP<string | null>('salesman.Salesman/withdraw', { apply_money, type })

import { fromCents, toCents } from '@/common/money'
import { pathOf } from '@/common/navigation'
import type { Numeric } from '@/common/records'
import { isChosen, isOn, isRecord, isSame, toNumber } from '@/common/values'
import type { Merchant, MerchantFigures, MerchantLink, MerchantStore } from '@/components/merchant/api'

/** What the merchant's home shows and where its menu leads. */

export const ALL_STORES = -1

/** Empty for a merchant without a list of stores. */
export const storeChoices = ({ storeList }: Merchant): MerchantStore[] =>
  storeList?.length ? [{ id: ALL_STORES, name: '所有门店' }, ...storeList] : []

/** Its figures would stand under the name of all stores, and prizes would be written off there. */
export const isStoreGone = (merchant: Merchant, storeId: Numeric) => {
  const stores = storeChoices(merchant)
  return stores.length > 0 && !stores.some(({ id }) => isSame(id, storeId))
}

export const storeName = (merchant: Merchant, storeId: Numeric) => {
  const chosen = isSame(storeId, ALL_STORES)
    ? undefined
    : storeChoices(merchant).find(({ id }) => isSame(id, storeId))
  return (chosen ?? merchant.store)?.name ?? '所有门店'
}

export const amount = (value: unknown) => fromCents(toCents(value))

type Figure = [label: string, value: string]

export interface FigureGroup {
  title: string
  figures: Figure[]
}

const groupOf = (title: string, rows: [label: string, value?: Numeric][]): FigureGroup => ({
  title,
  figures: rows.map(([label, value]) => [label, toNumber(value) ? String(value) : '0.00']),
})

/** `withSales`: with the numbers sold. */
const groupsOf = ({ sales_data }: Merchant, code: MerchantFigures, withSales: boolean) => {
  const groups: Record<string, FigureGroup> = {
    1: groupOf('核销数据', [
      ...(withSales ? ([['销售份数', code.orderCodeNum]] as [string, Numeric][]) : []),
      ['核销份数', code.already_code],
      ['核销金额', code.sever_already_money],
    ]),
    2: groupOf('自提数据', [
      ...(withSales ? ([['销售单数', code.orderSelfCodeNum]] as [string, Numeric][]) : []),
      ['自提单数', code.orderSelfCheckedNum],
      ['自提金额', code.orderSelfCheckedMoney],
    ]),
  }
  return ['1', '2'].filter((kind) => isChosen(sales_data, kind)).map((kind) => groups[kind])
}

/** Of the chosen day or week. */
export const periodFigures = (merchant: Merchant) =>
  groupsOf(merchant, merchant.code ?? {}, isSame(merchant.data_mode, 1))

/** Since the store opened. */
export const totalFigures = (merchant: Merchant) => groupsOf(merchant, merchant.code?.cumulative ?? {}, false)

/** Works for one store and sees only that. */
export const isClerk = ({ apply }: Merchant) => isRecord(apply) && !isSame(apply.is_show, 1)

export const seesFigures = ({ right }: Merchant) => isOn(right?.seedata)

interface Place {
  store: Numeric
  merchant: Numeric
  role: 'admin' | 'assistant'
}

const nothing = () => ''
const merchantId = ({ merchant }: Place) => String(merchant)
const bothIds = ({ store, merchant }: Place) => `store_id=${store}&bus_id=${merchant}`

/** What is added to the links of the menu. */
const endings: Record<string, (place: Place) => string> = {
  check: ({ store, role, merchant }) => `${store}&mType=${role}&bus_id=${merchant}`,
  order: nothing,
  send: nothing,
  store: merchantId,
  clerk: merchantId,
  cityDelivery: nothing,
  management: nothing,
  reserve: nothing,
  applylive: nothing,
  dealer_free: nothing,
  matter: (place) => `?${bothIds(place)}`,
  parking_template: (place) => `?${bothIds(place)}`,
  parking_area: (place) => `?${bothIds(place)}`,
  activity_card_template: (place) => `?${bothIds(place)}`,
  activity_card_user_template: (place) => `?${bothIds(place)}`,
  parking_order: (place) => `&${bothIds(place)}`,
}

const TRADE_DATA = ['order', 'send', 'store', 'check']

/** Nothing when the person may not open the entry. */
export const menuRoute = ({ id, link }: MerchantLink, merchant: Merchant, store: Numeric) => {
  const name = String(id)
  if (!Object.hasOwn(endings, name)) return undefined
  if (TRADE_DATA.includes(name) && !seesFigures(merchant)) return undefined
  if (!link) return ''
  const role = isSame(merchant.apply?.is_show, 1) ? 'admin' : 'assistant'
  return pathOf(link) + endings[name]({ store, merchant: merchant.bus_id ?? '', role })
}

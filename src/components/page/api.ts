import { app } from '@/common/app'
import { asSender } from '@/common/asker'
import type { Point } from '@/common/place'
import type { Numeric } from '@/common/records'
import { isRecord, listOf, withLists } from '@/common/values'
import type { FormField } from './form/fields'
import type { Layout } from './layout'
import type { Lottery } from './lottery'

/** The goods of a coupon or a red envelope; those of a flash sale, or its slots; lotteries with their prizes. */
interface BlockRows {
  peridosData?: Pick<Lottery, 'prize' | 'luck_periods'>[]
  data?: { goods?: unknown[]; data?: { spikeList?: unknown[] }[] }[]
}

/** The layout of the home page for a position, or of the page with this id. */
export const fetchLayout = async (query: Point | { page_id?: string }) => {
  const askedAt = Date.now()
  const answer = await app._getP<Layout>('diy.Diy/getHomeConfigInfo', query)
  const data = withLists(
    answer.data,
    'data',
    'manydata',
    'paramsxdata',
    'peridosData',
    'liveData',
    'backLiveData',
  )
  for (const item of listOf(data)) if (isRecord(item)) item.askedAt = askedAt
  withLists(data as BlockRows[], 'data.goods', 'data.data', 'data.data.spikeList')
  withLists(data as BlockRows[], 'peridosData.prize', 'peridosData.luck_periods')
  return data
}

/** Whether an advert that shows at a rate shows this time. */
export const fetchAdvertLuck = async (rate: Numeric) =>
  (await app._getP<boolean>('diy.Diy/getUserAdvertisement', { no_login: 1, rate })).data === true

export interface OperatorForm {
  form_id: Numeric
  value: FormField[]
}

/** What the operator asks of people: 3 before they join a lottery, 4 before they become distributors. */
export const fetchForm = async (type: 3 | 4): Promise<OperatorForm> => {
  const { data } = await app._postP<Partial<OperatorForm> | null>('form.form/formDetail', { type })
  return { form_id: data?.form_id ?? '', value: listOf(withLists(data, 'value')?.value) }
}

export interface FormSubmission {
  form_submit_id?: Numeric
}

export const submitForm = (form_id: Numeric, value: string) =>
  asSender(() => app._postP<FormSubmission>('form.form/goodsFormSubmit', { value, form_id }))

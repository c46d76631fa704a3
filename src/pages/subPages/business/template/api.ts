import { app } from '@/common/app'
import type { Numeric, PageOf, Switch } from '@/common/records'
import { expectRecord, listOf, toNumber, withLists } from '@/common/values'

/** What a range of hours costs. */
export interface ChargingRule {
  min: Numeric
  /** Empty in the last one: from `min` on. */
  max?: Numeric
  price: Numeric
  /** 1: for each hour; 2: for all of them; 0: nobody has chosen yet. */
  type: Numeric
}

/** The prices of a store's car parks. */
export interface ChargingTemplate {
  id: Numeric
  name?: string
  /** On: the store's standard prices. */
  is_default?: Switch
  /** Hours before charging starts. The back end has two names for them. */
  free_hours?: Numeric
  free_time?: Numeric
  rules?: ChargingRule[] | null
}

const ROWS = 100

export const fetchTemplates = async (store_id: Numeric, bus_id: string, page: number) => {
  const query = { store_id, bus_id, page, list_rows: ROWS }
  const route = 'parking.merchant/getTemplateList'
  const { data } = await app._getP<PageOf<ChargingTemplate> | null>(route, query)
  const templates = listOf(withLists(data?.data, 'rules'))
  return { ...data, data: templates, last_page: Math.ceil(toNumber(data?.total) / ROWS) }
}

export const fetchTemplate = async (template_id: string) => {
  const { data } = await app._getP<ChargingTemplate | null>('parking.merchant/getTemplate', { template_id })
  const template = withLists(expectRecord(data), 'rules')
  // `null` stands for an open end, too.
  const last = template.rules?.at(-1)
  if (last) last.max ??= ''
  const { free_time, free_hours } = template
  // One of the names may be empty, or still say 0.
  template.free_hours = template.free_time = [free_time, free_hours].find(toNumber) ?? free_time ?? free_hours
  return template
}

/** A whole template, with its rules as JSON text. */
export const saveTemplate = (template: Record<string, unknown>) =>
  app._postP('parking.merchant/editTemplate', template)

export const removeTemplate = (template_id: Numeric) =>
  app._postP('parking.merchant/delTemplate', { template_id })

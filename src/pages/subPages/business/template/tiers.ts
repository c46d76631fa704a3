import { merged } from '@/common/edits'
import { toCents } from '@/common/money'
import type { Numeric } from '@/common/records'
import { isFigure } from '@/common/typedNumbers'
import { isMissing, isSame, toNumber } from '@/common/values'
import type { ChargingRule, ChargingTemplate } from './api'

const HOURLY = 1
const STAGED = 2
const MOST_TIERS = 10
const DEAREST_HOUR = toCents(100)

export const KINDS = [
  { text: '小时收费', value: HOURLY },
  { text: '阶段收费', value: STAGED },
]

export const isHourly = ({ type }: ChargingRule) => isSame(type, HOURLY)
export const isStaged = ({ type }: ChargingRule) => isSame(type, STAGED)

export const newTier = (min = 1): ChargingRule => ({ min, max: '', price: '', type: 0 })

export interface TemplateForm {
  form: Partial<ChargingTemplate>
  tiers: ChargingRule[]
}

/** The back end writes an open end as 0, too. */
export const readTemplate = ({ rules, ...form }: ChargingTemplate): TemplateForm => ({
  form,
  tiers: rules?.length ? rules.map((rule) => ({ ...rule, max: toNumber(rule.max) || '' })) : [newTier()],
})

const isSeamless = (tiers: ChargingRule[]) =>
  tiers.every(({ min }, place) => !place || toNumber(min) === toNumber(tiers[place - 1].max) + 1)

/**
 * Puts what was typed into the template as it stands `now`. If its ranges then leave a gap or overlap, what was typed
 * into them is dropped.
 */
export const combined: typeof merged<TemplateForm> = (read, now, typed, judge) => {
  const both = merged(read, now, typed, judge, 'min')
  if (isSeamless(both.tiers) || !isSeamless(now.tiers)) return both
  judge?.({ path: ['tiers'], now: now.tiers, typed: undefined })
  return { ...both, tiers: now.tiers }
}

const hasPrice = ({ price }: ChargingRule) => !isMissing(price)

/** Nobody is charged by parts of an hour. */
export const wholeHours = (typed: Numeric | undefined) =>
  isFigure(typed) ? Math.floor(toNumber(typed)) : typed

/** No range ends before the hour in which it begins: "1 to 1" is the first hour alone. */
export const correctEnd = (tier: ChargingRule) => {
  tier.max = wholeHours(tier.max)
  if (!isMissing(tier.max) && Number(tier.max) < toNumber(tier.min)) tier.max = toNumber(tier.min)
}

export const canAddTier = (tiers: ChargingRule[]) => {
  const last = tiers.at(-1) ?? newTier()
  return tiers.length < MOST_TIERS && ![last.min, last.max].some(isMissing) && hasPrice(last)
}

interface Refusal {
  text: string
  /** How long it stays on the screen. */
  duration?: number
}

export const isUnclear = (typed: unknown) => !isMissing(typed) && !isFigure(typed)

export const priceRefusal = (tiers: ChargingRule[]): Refusal | undefined => {
  if (tiers.some(({ max, price }) => [max, price].some(isUnclear))) return { text: '请输入正确的数字' }
  const last = tiers.at(-1)
  const isTooDear = last && isHourly(last) && toCents(last.price) > DEAREST_HOUR
  return isTooDear ? { text: '您设置的每小时收费单价过高', duration: 2500 } : undefined
}

const isWhole = (tier: ChargingRule) => !isMissing(tier.min) && hasPrice(tier)

/** Rows that were begun behind the last whole one don't count. */
export const tiersToSave = (tiers: ChargingRule[]) => tiers.slice(0, tiers.map(isWhole).lastIndexOf(true) + 1)

export const faultOf = (name: string | undefined, tiers: ChargingRule[]): Refusal | undefined => {
  const saved = tiersToSave(tiers)
  const checked = saved.length ? saved : tiers
  const tooDear = priceRefusal(tiers)
  if (tooDear) return tooDear
  if (!checked.every(hasPrice)) return { text: '至少输入一个价格' }
  if (checked.some(({ min }) => isMissing(min))) return { text: '至少输入一个开始时间' }
  if (!name) return { text: '请输入模板名称' }
  if (saved.some((tier) => !toNumber(tier.type))) return { text: '请选择收费模板类型', duration: 3000 }
  return undefined
}

/** As the back end takes them. An open end that came as `null` would be left out of the text. */
export const writeTiers = (tiers: ChargingRule[]) =>
  JSON.stringify(
    tiers.map((tier) => ({
      ...tier,
      max: toNumber(tier.max) || '',
      price: String(tier.price ?? ''),
      type: toNumber(tier.type),
    })),
  )

/** The back end keeps what is left out: without free hours it gets a 0. */
export const savedTemplate = ({
  form: { free_time: _, ...form },
  tiers,
}: TemplateForm): Record<string, unknown> => {
  const free_hours = toNumber(form.free_hours)
  return {
    ...form,
    free_hours,
    // A new template has no free hours to take back.
    free_time: free_hours || (form.id ? 0 : undefined),
    rules: writeTiers(tiersToSave(tiers)),
  }
}

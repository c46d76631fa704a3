import type { Numeric } from '@/common/records'
import type { ChosenRegion } from '@/components/template/CityPicker.vue'

const last = (texts: string[]) => texts.filter(Boolean).at(-1) ?? ''

/** The narrowest part of a region: a city without districts leaves the last level empty. */
export const districtOf = ({ label, cityCode }: Pick<ChosenRegion, 'label' | 'cityCode'>) => ({
  name: last(label.split('-')),
  code: last(cityCode),
})

/** Where the wheels begin: in the city with this number, in which the country's own comes first. */
export const codesAt = (city: Numeric = '') => {
  const [, province, rest] = /^156(\d\d)(\d{4})$/.exec(String(city)) ?? []
  return province ? [`${province}0000000`, `${province}${rest}000`, ''] : undefined
}

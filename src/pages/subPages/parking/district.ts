import type { ChosenRegion } from '@/components/template/CityPicker.vue'

const last = (texts: string[]) => texts.filter(Boolean).at(-1) ?? ''

/** The narrowest part of a region: a city without districts leaves the last level empty. */
export const districtOf = ({ label, cityCode }: Pick<ChosenRegion, 'label' | 'cityCode'>) => ({
  name: last(label.split('-')),
  code: last(cityCode),
})

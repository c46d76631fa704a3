import type { Numeric } from '@/common/records'
import { isSame, toNumber, wholeText } from '@/common/values'

/** What a range of hours costs. */
export interface ChargingRule {
  /** The first hour, and the last one; without it for every further hour. */
  min?: Numeric
  max?: Numeric
  price?: Numeric
  /** 1 for each hour, 2 for all of them together. */
  type?: Numeric
}

/** "第1-4小时:" and "5元/小时"; the first hour alone is "第1小时:". */
export const describeRule = ({ min, max, price, type }: ChargingRule) => {
  const hours = isSame(min, max) ? min : wholeText`${min}-${max}`
  return [
    toNumber(max) ? wholeText`第${hours}小时:` : wholeText`第${min}小时以后:`,
    isSame(type, 2) ? wholeText`共${price}元` : wholeText`${price}元/小时`,
  ]
}

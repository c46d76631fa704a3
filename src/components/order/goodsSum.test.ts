import { expect, test } from 'vitest'
import { sumOf } from './goodsSum'

const row = (total_num: number | string, total_pay_price?: string) => ({ total_num, total_pay_price })

test.each([
  ['one row as it came', [row(2, '42.9')], row(2, '42.9')],
  ['dishes of a table together', [row('1', '68.00'), row(2, '88.10')], row(3, '156.10')],
  ['no amount without all prices', [row(1, '68.00'), row(1)], row(2, '')],
])('%s', (_, rows, sum) => expect(sumOf(rows)).toEqual(sum))

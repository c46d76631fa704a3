import { expect, test } from 'vitest'
import { codesAt, districtOf } from './district'

test.each([
  ['浙江省-杭州市-西湖区', ['330000000', '330100000', '330106000'], { name: '西湖区', code: '330106000' }],
  ['广东省-东莞市-', ['440000000', '441900000', ''], { name: '东莞市', code: '441900000' }],
])('%s is searched by its last part', (label, cityCode, district) => {
  expect(districtOf({ label, cityCode })).toEqual(district)
})

test.each([
  ['156330100', ['330000000', '330100000', '']],
  [undefined, undefined],
])('for the city %s the wheels begin at %j', (city, codes) => {
  expect(codesAt(city)).toEqual(codes)
})

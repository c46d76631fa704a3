import { expect, test } from 'vitest'
import { readSpecs, withSkus, type Dish } from './dishes'
import {
  addDish,
  addOne,
  countOf,
  goodsData,
  roomFor,
  stillHeld,
  takeOne,
  totalOf,
  without,
} from './tableCart'

const sizes = {
  spec: [
    null,
    {
      spec_item: '份量',
      spec_item_list: [
        { id: 1, spec_title: '大份' },
        { id: 2, spec_title: '小份' },
      ],
    },
  ],
}

const dish = (given: Partial<Dish> = {}): Dish => ({
  goods_id: 1,
  category_id: 7,
  goods_name: '白切鸡',
  goods_price: '38.00',
  goods_sku_id: 100,
  ...given,
})

const sized = (goods_id: number, price: string, chosen = 0): Dish => {
  const sku = ['大份', '小份'].map((title, index) => ({
    title,
    goods_sku_id: goods_id * 10 + index,
    goods_price: price,
  }))
  const specs = readSpecs(JSON.stringify(JSON.stringify(sizes)))
  return dish({ goods_id, is_many_sku: 1, specs, choices: [String(chosen)], sku })
}

test('two dishes in "大份" keep their own prices and SKUs', () => {
  const cart = addDish(addDish(addDish([], sized(1, '19.90'), 3), sized(2, '8.10')), sized(1, '19.90', 1))
  expect(goodsData(cart)).toBe('10,3|20,1|11,1')
  expect(totalOf(cart)).toBe(87.7)
  expect(countOf(cart, ({ id }) => id === 1)).toBe(4)
})

test('a dish begins with the first SKU that there is, and an only one needs no choice', () => {
  const { sku = [], ...large } = sized(1, '9')
  expect(addDish([], withSkus(large, sku.slice(1)))).toMatchObject([{ props_id: 11, props_text: '小份' }])
  const only = withSkus(dish({ is_many_sku: 1 }), [{ title: '例份', goods_sku_id: 7, goods_price: '36.00' }])
  expect(addDish([], only)).toMatchObject([{ props_id: 7, price: '36.00' }])
})

test('an add fills a row up to its limit; the list of the cart goes on', () => {
  const limited = dish({ limit_num: '4' })
  const cart = addDish(addDish([], limited, 3), limited, 3)
  expect(cart).toMatchObject([{ number: 4 }])
  expect(roomFor(cart, limited)).toBe(0)
  expect(addDish(addOne(cart, 0), limited)).toMatchObject([{ number: 5 }])
})

test.each([
  ['a combination that does not exist', { ...sized(1, '9'), sku: [{ title: '中份', goods_sku_id: 3 }] }],
  ['a choice whose SKUs are not here yet', { ...sized(1, '9'), sku: undefined }],
  ['a dish without any SKU', dish({ goods_sku_id: undefined })],
])('%s is not ordered', (_, one) => expect(addDish([], one)).toEqual([]))

test('the last piece takes its row along', () => {
  const cart = addDish(addDish([], dish({ props_id: 9 })), dish({ goods_id: 2 }), 2)
  expect(goodsData(takeOne(takeOne(cart, 1), 0))).toBe('100,1')
})

test('paying takes along what was ordered, nothing that was added since', () => {
  const [chicken, tea] = [dish(), dish({ goods_id: 2, goods_sku_id: 200 })]
  const ordered = addDish(addDish([], chicken, 2), sized(1, '9'))
  const later = addDish(addDish(ordered, chicken), tea)
  expect(goodsData(without(later, ordered))).toBe('100,1|200,1')
  // The diner has taken them out himself, and one in again.
  const left = stillHeld(ordered, [])
  expect(goodsData(without(addDish([], chicken), left))).toBe('100,1')
})

import { expect, test } from 'vitest'
import { labelOf, offerOf, priceLines } from './offers'

const relation = (relation_type: number | string, item: object) =>
  offerOf({ relation_type, relation_picture: '', relation_url: '', data: [item] })

test.each([
  [1, { price: '9', old_price: '12' }, '秒杀', '秒杀价：￥9', '原价：¥12'],
  [
    '2',
    { groups_price: '9', original_price: '12', group_number: 3 },
    '3人团',
    '拼团价：￥9',
    '单购买价：¥12',
  ],
  [2, { groups_price: '9', original_price: '12' }, '人团', '拼团价：￥9', '单购买价：¥12'],
  [3, { bargain_price: '9', end_time: '12-31' }, '砍价', '已砍：￥9', '12-31结束'],
  [6, { goods_price: '9' }, '礼包', '￥9', ''],
  [7, { goods_price: '9', line_price: '12' }, '套餐', '￥9起', '原价：¥12'],
])('an offer of kind %s reads %j', (kind, item, label, first, second) => {
  const [shown] = relation(kind, item).items
  const lines = priceLines(shown)
  expect([labelOf(shown), `${lines?.before}${lines?.price}${lines?.after}`, lines?.second]).toEqual([
    label,
    first,
    second,
  ])
})

test('an activity that the app does not know shows its picture only', () => {
  expect(relation(9, {})).toMatchObject({ list: '', items: [] })
  expect(priceLines({ type: 9 })).toBeNull()
  expect(offerOf({ relation_type: 1, relation_picture: '', relation_url: '', data: null }).items).toEqual([])
})

test('pictures come as file, list or record', () => {
  const paths = [{ file: 'a' }, { image: [{ file_path: 'b' }] }, { image: { file_path: 'c' } }]
  expect(paths.map((item) => relation(1, item).items[0].imgUrl)).toEqual(['a', 'b', 'c'])
})

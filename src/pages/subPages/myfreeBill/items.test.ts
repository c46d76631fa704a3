/*
 * Checks what a row of the free-bill lists shows and where it leads, using rows built by `item`
 * and no requests. The cases cover whom a purchase or a code counts for, the texts about queue and
 * refund, the links, and how the pages behind a first one of another size join up with it.
 */
import { expect, test } from 'vitest'
import { PAGE, type FreeBillItem } from './api'
import { cardView, helpedLine, mapLink, pagesBehind, purchaseLink, queueText, type ListKind } from './items'

const item = (given: Partial<FreeBillItem> = {}): FreeBillItem => ({
  is_goods: 1,
  goods_id: 181,
  free_id: 801,
  goods_name: '拿铁',
  image: '',
  ...given,
})

const self = { user_id: 1, nickName: '我' }
const first = { user_id: 7, nickName: '第一位' }
const buyer = { user_id: 9, nickName: '买家' }

// Each `mid` differs from the `user_id` beside it, so a mix-up would show: in the campaign the
// purchase counts for 70, the `mid` of the first in the queue, neither for his `user_id` 7 nor for
// the row's own `mid` 5.
test.each<[string, ListKind, Partial<FreeBillItem>, unknown[]]>([
  ['the first in the queue', 'campaign', { order: [{ user: first, mid: 70 }], mid: 5 }, [first, first, 70]],
  ['nobody without a queue', 'campaign', { order: [], mid: 5 }, [undefined, undefined, undefined]],
  ['a queue with holes', 'campaign', { order: [{}] }, [undefined, undefined, undefined]],
  ['the friend', 'friends', { user: buyer, mid: 90 }, [buyer, undefined, 90]],
  ['the buyer', 'running', { user: buyer, mid: 90 }, [buyer, buyer, 90]],
  ['oneself, whom a finished purchase does not name', 'done', { status: 1 }, [undefined, self, undefined]],
])('a purchase and a code count for %s', (_, kind, given, expected) => {
  const { person, helped, referee_id } = cardView(item(given), kind, self)
  expect([person, helped, referee_id]).toEqual(expected)
})

test('the address of the map names nobody', () => {
  const merchants = [{ id: 3, name: '青禾咖啡', mobile: '13900000003', lat: '30.25', lng: '120.16' }]
  const order = [{ user: first, mid: 70 }, { mid: 71 }]
  const [places, offer] = [...mapLink(merchants, item({ order, user: buyer })).matchAll(/=([^&]+)/g)]
  expect(JSON.parse(places[1])).toEqual([{ lat: '30.25', lng: '120.16' }])
  expect(JSON.parse(offer[1])).toEqual({ is_goods: 1, goods_id: 181, free_id: 801, order: [{ mid: 70 }] })
})

test('what came of a purchase is told, 0 yuan too', () => {
  expect(helpedLine(item({ pid_nickName: '阿哲', return_money: 0 }))).toBe('本单为(阿哲)免单0元')
  expect(helpedLine(item({ pid_nickName: '阿哲' }))).toBe('')
})

test.each([
  [1, '即将进入免单流程'],
  ['4', '等待3位'],
  [undefined, ''],
])('number %s in the queue reads %s', (id_sort, text) => {
  expect(queueText({ id_sort })).toBe(text)
})

test('goods and cards are bought on different pages', () => {
  expect(purchaseLink(item())).toBe('pages/subPages/goods/index/index?goods_id=181&free_id=801')
  expect(purchaseLink(item({ is_goods: 2, card_id: 21 }), 7)).toBe(
    'pages/subPages/card/createOrder?card_id=21&free_id=801&referee_id=7&from=free',
  )
})

// With 4 rows known, one full page of 3 is covered, so page 2 asks for sheet 2 (items 3, 4, 5) and
// drops item 3. With 2 rows none is covered: page 2 asks for sheet 1 and keeps only item 2.
test.each([2, 3, 4, 7, 10])('behind a first page of %i rows each item comes once', async (size) => {
  const all = Array.from({ length: 10 }, (_, index) => item({ goods_id: index }))
  const further = pagesBehind(all.slice(0, size), async (page) => ({
    data: all.slice((page - 1) * PAGE, page * PAGE),
    last_page: Math.ceil(all.length / PAGE),
  }))
  const rows = all.slice(0, size)
  // The real end is known only from the first further answer, so `last` starts at 2 and is then
  // overwritten; with all 10 rows there the loop doesn't run.
  for (let page = 2, last = size < 10 ? 2 : 1; page <= last; page++) {
    const { data, last_page } = await further(page)
    rows.push(...data)
    last = last_page
  }
  expect(rows).toEqual(all)
})

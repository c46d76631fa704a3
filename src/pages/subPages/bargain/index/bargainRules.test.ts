/*
 * Checks the pure rules of the bargain page on small literal records: which buttons and restart
 * text a bargain gets, which keys the next request is sent with, and which variant goes to the
 * checkout. Values come as numbers and as strings, because the rules have to treat both alike.
 */
import { expect, test } from 'vitest'
import { askedKeys, bargainButtons, bargainTerms, readVisit, restartText } from './bargainRules'

test.each([
  ['running', { status: 1, recommend: 2 }, ['invite'], ''],
  ['running and for sale', { status: '1', recommend: '2', buy_setting: '2' }, ['invite', 'buy'], ''],
  ['at its lowest price', { status: 2, recommend: 2, is_buy: 10 }, ['buy'], ''],
  ['at its lowest price, not for sale', { status: 2, recommend: 2, is_buy: 20 }, [], ''],
  ['own and out of time', { status: 4, recommend: 2 }, [], '重新发起砍价'],
  ['of a friend', { status: 1, recommend: 1, is_help: 2, is_use_bargain: 1 }, ['start', 'help'], ''],
  ['helped before', { status: 1, recommend: 1, is_help: 1 }, ['helped'], ''],
  ['of a friend, at its lowest price', { status: 2, recommend: 1, is_help: 2 }, ['lowest'], ''],
  [
    'of a friend, ended',
    { status: 3, recommend: 1, is_help: 1, is_use_bargain: '0' },
    ['helped'],
    '我也要砍价',
  ],
  ['with an offer to start another', { status: 1, recommend: 2, me_to: 1 }, ['invite'], '我也要砍价'],
])('a bargain %s', (_, bargain, buttons, restart) => {
  expect(bargainButtons(bargain)).toEqual(buttons)
  // Buttons and restart text are decided apart, so a friend's ended bargain can show 'helped' and
  // still offer a new one.
  expect(restartText(bargain)).toBe(restart)
})

test('a visit names its bargain before anything that the page was opened with', () => {
  const goods = { bargain_id: '701', goods_id: '110', goods_sku_id: '3' }
  const keys = { ...goods, group_id: '7' }
  expect(readVisit('1.50|41')).toEqual({ money: '1.50', group_id: '41' })
  expect(askedKeys(keys, readVisit('1.50|41').group_id)).toEqual({ group_id: '41' })
  // Nothing after the bar means that no bargain was named, so the page's own group 7 stays. With
  // that empty as well, the goods keys are sent without any `group_id`.
  expect(askedKeys(keys, readVisit('1.50|').group_id)).toEqual({ group_id: '7' })
  expect(askedKeys({ ...goods, group_id: '' }, readVisit(undefined).group_id)).toEqual(goods)
})

test('the variant that is bought belongs to the bargain on the screen', () => {
  const skuFor = (goods_id: string, spec_sku_id?: string) =>
    bargainTerms({ goods_id: 9, spec_sku_id }, { goods_id, goods_sku_id: '12' }).skuId
  // The bargain's own variant wins whatever the page was opened with. Without one, 12 counts while
  // the goods are 9 as in the bargain; for goods 5 it would belong to something else, so the
  // result is empty.
  expect([skuFor('9', '31'), skuFor('5', '31'), skuFor('9'), skuFor('5')]).toEqual(['31', '31', '12', ''])
})

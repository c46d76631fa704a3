import { expect, test } from 'vitest'
import { teamItems, teamTabs } from './team'

const counts = { total_num: 40, first_num: 23, second_num: 12, third_num: 5 }
const words = { lv_one: '直推', lv_two: '' }

test.each([
  ['1', { lv: 1 }, '全部团队 0 40, 直推 1 23'],
  ['1', { lv: '3' }, '全部团队 0 40, 直推 1 23, 二级团队 2 12, 三级团队 3 5'],
  ['1', {}, ''],
  ['2', { lv: 1, user_count: 12, dealer_count: 3 }, '客户 0 12, 销售 1 3'],
  ['2', { lv: 0, dealer_count: 3, is_move_protect: 1 }, '销售 1 3'],
  ['2', { lv: 1, user_count: 12, is_move_protect: '0' }, '客户 0 12, 销售 1 0'],
  ['3', { lv: 1, user_count: 12, dealer_count: 3, is_move_protect: 1 }, '客户 0 12, 销售 1 3'],
])('the home of style %s with %j shows %s', (team_diy, levels, shown) => {
  const items = teamItems({ ...counts, team_diy }, levels, words)
  expect(items.map(({ title, lv, total_num }) => `${title} ${lv} ${total_num}`).join(', ')).toBe(shown)
})

test.each([
  ['1', { lv: 0 }, ['全部团队']],
  ['1', { lv: 2 }, ['全部团队', '直推', '二级团队']],
  ['2', { lv: 1, user_count: 12, dealer_count: 3 }, ['客户(12)', '销售(3)']],
  ['2', { lv: 1, dealer_count: 3, is_move_protect: true }, ['销售(3)']],
  ['2', { lv: 0, is_move_protect: true }, []],
])('the tabs of style %s with %j are %j', (style, levels, titles) => {
  expect(teamTabs(style, levels, words).map(({ title }) => title)).toEqual(titles)
})

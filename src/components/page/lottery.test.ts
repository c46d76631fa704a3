import { expect, it } from 'vitest'
import { drawText, lotteryState, lotteryTag } from './lottery'

const drawAt = new Date('2026-03-05T09:05:00').getTime() / 1000
const periods = {
  luck_periods: [{}],
  peridosOne: { luck_period_id: 12, lottery_time: drawAt, period_state: 2 },
}

it.each([
  [{ ...periods, luck_mode: 1, luck_state: 1 }, '12期', '3月5日 09:05自动开奖', '参与抽奖'],
  [{ luck_mode: '1', luck_begin_time: String(drawAt), luck_state: 3 }, '', '3月5日 09:05自动开奖', '未开始'],
  [
    { luck_mode: 2, luck_begin_number: 9, luck_tag: '周末', luck_state: 1 },
    '周末',
    '人数满9人自动开奖',
    '已开奖',
  ],
  [{ luck_mode: 1, luck_periods: [{}] }, '', '', ''],
  [{ luck_mode: 3, hand_text: '店主开奖', luck_state: 9 }, '', '店主开奖', ''],
])('%j', (given, tag, rule, state) => {
  const lottery = { luck_id: 1, ...given }
  expect([lotteryTag(lottery) ?? '', drawText(lottery), lotteryState(lottery).text]).toEqual([
    tag,
    rule,
    state,
  ])
})

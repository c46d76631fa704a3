import { mount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import type { Numeric } from '@/common/records'
import { layers } from '@/platform/dialogs'
import { cardList } from '../testRecords'
import CardPopup from './CardPopup.vue'

afterEach(() => {
  layers.modals.length = 0
})

/** The page takes what is chosen. */
const openPicker = (totalNum: number) => {
  const list = cardList([1, '2', 3].map((id) => ({ id, info_id: id })))
  const picker = mount(CardPopup, {
    props: {
      value: true,
      list,
      chosen: [] as Numeric[],
      totalNum,
      onChangeActiveCard: (chosen: Numeric[]) => void picker.setProps({ chosen }),
    },
    global: {
      stubs: { BottomSheet: { template: '<div><slot name="corner" /><slot /></div>' }, ListState: true },
    },
  })
  return {
    picker,
    tick: (place: number) => picker.findAll('[role=checkbox]')[place].trigger('click'),
    tap: (label: string) =>
      picker
        .findAll('button')
        .find((button) => button.text() === label)
        ?.trigger('click'),
    ticked: () => picker.findAll('[aria-checked=true]').length,
  }
}

test('as many cards as pieces', async () => {
  const { picker, tick, tap } = openPicker(2)
  for (const place of [2, 0, 1]) await tick(place)
  expect(layers.modals.map(({ content }) => content)).toEqual(['活动卡数量不能超过购买数量'])
  await tap('确定')
  expect(picker.props('chosen')).toEqual([3, 1])
})

test('a card that is only ticked doesn’t pay; "取消" drops the tick, and so does a new choice of the page', async () => {
  const { picker, tick, tap, ticked } = openPicker(3)
  await tick(0)
  await tap('确定')
  await tick(1)
  expect([picker.props('chosen'), ticked()]).toEqual([[1], 2])
  await tap('取消')
  expect(ticked()).toBe(1)
  await tick(1)
  await picker.setProps({ chosen: [3] })
  expect(ticked()).toBe(1)
  await tap('不使用活动卡')
  expect([picker.props('chosen'), ticked()]).toEqual([[], 0])
})

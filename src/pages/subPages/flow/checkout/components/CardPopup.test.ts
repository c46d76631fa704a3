import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import CardPopup from './CardPopup.vue'

afterEach(() => {
  vi.restoreAllMocks()
  layers.modals.length = 0
})

const openPicker = async (
  totalNum: number,
  data: unknown = { data: [{ id: 1 }, { id: '2' }, { id: 3 }] },
) => {
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, data })
  const picker = mount(CardPopup, {
    props: { value: true, options: { transport_type: '90', goods_id: '10' }, totalNum },
    global: {
      stubs: { BottomSheet: { template: '<div><slot name="corner" /><slot /></div>' }, PageLoading: true },
      mocks: { $page: { scroller: null } },
    },
  })
  await flushPromises()
  return {
    picker,
    tick: (place: number) => picker.findAll('[role=checkbox]')[place].trigger('click'),
    tap: (label: string) =>
      picker
        .findAll('button')
        .find((button) => button.text() === label)
        ?.trigger('click'),
    ticked: () => picker.findAll('[aria-checked=true]').length,
    chosen: () => (picker.emitted('changeActiveCard')?.at(-1)?.[0] as { id: unknown }[]).map(({ id }) => id),
  }
}

test('as many cards as pieces, handed back in the order of the list', async () => {
  const { picker, tick, tap, chosen } = await openPicker(2)
  for (const place of [2, 0, 1]) await tick(place)
  expect(layers.modals.map(({ content }) => content)).toEqual(['活动卡数量不能超过购买数量'])
  await tap('确定')
  expect(chosen()).toEqual([1, 3])
  await picker.setProps({ totalNum: 1 })
  picker.vm.confirm(true)
  expect(chosen()).toEqual([1])
})

test('a new price confirms no card that the person has only ticked; "取消" drops the tick', async () => {
  const { picker, tick, tap, chosen, ticked } = await openPicker(3)
  await tick(0)
  await tap('确定')
  await tick(1)
  picker.vm.confirm(true)
  expect(chosen()).toEqual([1])
  await tick(2)
  await tap('取消')
  expect(ticked()).toBe(1)
  await tap('不使用活动卡')
  expect(chosen()).toEqual([])
})

test('an empty list in place of a page means no cards', async () => {
  const { picker } = await openPicker(1, [])
  expect(picker.emitted('loadCardList')).toEqual([[[]]])
  expect(picker.text()).toContain('暂无可使用的活动卡')
})

/*
 * Mounts CityPicker over a small table of regions and checks which region it settles on when the
 * page names one, a wheel is turned, or the table comes late or not at all. The table lives in the
 * shared regionData, so it is filled again before each test, and the tests about missing regions
 * empty it first.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { buildRegions, regionData } from '@/common/regionData'
import { layers } from '@/platform/dialogs'
import { OpenPage } from '@/platform/pages'
import CityPicker, { type ChosenRegion } from './CityPicker.vue'

/**
 * The codes are nested by pairs of digits: 330205000 lies in the city 330200000 and the province
 * 330000000. The last province has no cities on purpose.
 */
const names = {
  '110000000': '北京市',
  '110100000': '市辖区',
  '110101000': '东城区',
  '330000000': '浙江省',
  '330100000': '杭州市',
  '330102000': '上城区',
  '330200000': '宁波市',
  '330203000': '海曙区',
  '330205000': '江北区',
  '710000000': '台湾省',
}

const fill = () => {
  const { provinces, cities, districts } = buildRegions(names)
  regionData.provinceData = provinces
  regionData.cityData = cities
  regionData.areaData = districts
}

beforeEach(fill)

const open = (pickerValueDefault?: (string | number)[]) => {
  const props = { pickerValueDefault }
  const picker = mount(CityPicker, { props, global: { mocks: { $page: new OpenPage('') } } })
  const show = async () => {
    picker.vm.showPickerView()
    await picker.vm.$nextTick()
  }
  return {
    picker,
    turn: async (columnIndex: number, code: string) => {
      await show()
      // Every entry holds the same code, so only the one at columnIndex is meaningful: turning
      // wheel 1 sends two entries, the first of which is no province.
      const selectedValues = Array.from({ length: columnIndex + 1 }, () => code)
      picker.getComponent({ name: 'van-picker' }).vm.$emit('change', { columnIndex, selectedValues })
    },
    confirm: async () => {
      await show()
      await picker.vm.confirm()
      // Undefined as long as nothing has been confirmed, which the tests about missing regions
      // rely on.
      return picker.emitted<[ChosenRegion]>('onConfirm')?.at(-1)?.[0].label
    },
  }
}

// Codes may be numbers or strings. A city of another province gives way to the first city and
// district of the named one, and an unknown province to the first of all.
test.each([
  ['all three known', [330000000, '330200000', '330205000'], '浙江省-宁波市-江北区'],
  ['a city of elsewhere', ['330000000', '110100000', '110101000'], '浙江省-杭州市-上城区'],
  ['an unknown province', [0, 0, 0], '北京市-市辖区-东城区'],
  ['a province without cities', ['710000000', '', ''], '台湾省--'],
])('the region that the page names: %s', async (_, pickerValueDefault, label) => {
  const { picker, confirm } = open()
  await picker.setProps({ pickerValueDefault })
  expect(await confirm()).toBe(label)
  // The same region is now given at mounting, where above it came as a later change of the prop.
  expect(await open(pickerValueDefault).confirm()).toBe(label)
})

test('lower wheels start anew under another province or city', async () => {
  const { picker, turn, confirm } = open()
  await picker.setProps({ pickerValueDefault: ['330000000', '330200000', '330205000'] })
  await turn(1, '330100000')
  expect(await confirm()).toBe('浙江省-杭州市-上城区')
  await turn(0, '110000000')
  expect(await confirm()).toBe('北京市-市辖区-东城区')
  // Only the two turns are reported, not the region that the page set itself.
  expect(picker.emitted('onChange')).toHaveLength(2)
})

test('regions that come late are filled in, with the region that the page has named', async () => {
  Object.assign(regionData, { provinceData: [], cityData: [], areaData: [] })
  const { picker, confirm } = open()
  await picker.setProps({ pickerValueDefault: ['330000000', '330200000', '330205000'] })
  let arrive = () => {}
  // The table is filled only when arrive is called, so the first confirm falls into the time of
  // loading.
  const arrival = new Promise<void>((resolve) => (arrive = resolve)).then(fill)
  vi.spyOn(regionData, 'init').mockReturnValue(arrival)
  expect(await confirm()).toBeUndefined()
  expect(layers.toast?.title).toContain('正在加载')
  arrive()
  await flushPromises()
  expect(await confirm()).toBe('浙江省-宁波市-江北区')
})

test('regions that did not come at all are not said to be on their way', async () => {
  Object.assign(regionData, { provinceData: [], cityData: [], areaData: [] })
  // Loading ends here but leaves the lists empty, so the message must differ from the one about
  // loading.
  vi.spyOn(regionData, 'init').mockResolvedValue(undefined)
  expect(await open().confirm()).toBeUndefined()
  expect(layers.toast?.title).toContain('没有加载成功')
})

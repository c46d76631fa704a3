/*
 * Mounts the form component under fake timers and checks what saveFormInfo resolves to, what it
 * posts and what the rows show. Uploads and posts are spies on `app`; the posted value is Base64
 * text around JSON, which the cases decode back into fields. openForm builds the form and submit
 * drives a save to its end. Messages land in layers.modals, a list that outlives a case, so it is
 * emptied after each one.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { app } from '@/common/app'
import { regionData } from '@/common/regionData'
import type { StoredFile } from '@/common/requests'
import { util } from '@/common/util'
import { settleNulls } from '@/common/values'
import { layers } from '@/platform/dialogs'
import CityPicker from '../template/CityPicker.vue'
import DiyForm from './DiyForm.vue'
import type { FormField } from './form/fields'

// `void` drops what useFakeTimers returns, because Vitest gives a meaning to the return value of a
// hook.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  // Two cases read the first entry of this list, so a message left by an earlier case would be
  // taken for theirs. splice empties the array in place, for everybody who holds it.
  layers.modals.splice(0)
})

/**
 * The stub of CityPicker keeps an empty show(), so that there is something to call when a region
 * row is clicked. The form id 3 comes back as `form_id` in the post.
 */
const openForm = (diyDatas: FormField[]) =>
  mount(DiyForm, {
    props: { diyDatas, formId: 3 },
    global: { stubs: { PopupView: true, CityPicker: { methods: { show() {} }, template: '<i />' } } },
  })

const submit = async (form: ReturnType<typeof openForm>) => {
  // The promise is awaited only after the timers have run: awaited first, a save that waits for a
  // fake timer would never end.
  const result = form.vm.saveFormInfo()
  await vi.runAllTimersAsync()
  return result
}

/**
 * A field of kind 12 with one stored picture and one that still has to be uploaded. `own` is no
 * member the form knows; it travels along and tells the two fields apart in what was sent.
 */
const pictures = (path: string): FormField => ({
  field_type: '12',
  name: '照片',
  required: '1',
  number: 2,
  own: path,
  default: ['stored.jpg', `blob:${path}`],
})

it('sends every field with its stored pictures; after a refusal none is uploaded again', async () => {
  // slice(5) cuts off `blob:`, so `blob:a` is stored as `a.jpg` and the result shows which picture
  // it came from.
  const upload = vi
    .spyOn(app, '_upLoad')
    .mockImplementation(async (path) => ({ file_id: 1, file_path: `${path.slice(5)}.jpg` }))
  // Only the first post is refused. A spy without a queued answer calls the real method, so the
  // next answer has to be set before the second submit.
  const post = vi.spyOn(app, '_postP').mockRejectedValueOnce({ code: 0 })
  const form = openForm([pictures('a'), pictures('b')])
  expect(await submit(form)).toEqual({})

  const answer = { code: 1, data: { form_submit_id: 8 } }
  post.mockResolvedValueOnce(answer)
  expect(await submit(form)).toEqual(answer)
  // Two calls over both submits, one for each field; four would mean that the second submit
  // uploaded the same pictures again.
  expect(upload).toHaveBeenCalledTimes(2)
  // Call 0 is the refused post, call 1 the accepted one.
  const [, sent] = post.mock.calls[1] as [string, { value: string; form_id: number }]
  const fields = JSON.parse(new util.Base64().decode(sent.value)) as FormField[]
  expect([sent.form_id, ...fields.map((field) => [field.own, field.default])]).toEqual([
    3,
    ['a', ['stored.jpg', 'a.jpg']],
    ['b', ['stored.jpg', 'b.jpg']],
  ])
})

it('what a person changes while the pictures are on their way counts', async () => {
  // Each upload takes a second of fake time, so at 500 ms, when the case changes the form, none
  // has come back.
  vi.spyOn(app, '_upLoad').mockImplementation(async (path) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    return { file_id: 1, file_path: `${path.slice(5)}.jpg` }
  })
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: {} })
  const meal = [{ id: 1, balanceone: '上午' }]
  const photos = { ...pictures('a'), default: ['blob:a', 'blob:b'] }
  // The type asks for a string, but a number has to work as well; the cast lets the case pass one.
  const kindAsNumber = 6 as unknown as string
  const form = openForm([photos, { field_type: kindAsNumber, name: '时段', meal, default: '' }])
  const result = form.vm.saveFormInfo()
  await vi.advanceTimersByTimeAsync(500)
  // get takes the first match, which is the picture `blob:a`. Its upload is already under way, yet
  // only `b.jpg` may be sent.
  await form.get('[aria-label="删除"]').trigger('click')
  await form.get('[role="radio"]').trigger('click')
  await vi.runAllTimersAsync()
  await result
  const [, sent] = post.mock.calls[0] as [string, { value: string }]
  const fields = JSON.parse(new util.Base64().decode(sent.value)) as FormField[]
  // The choice made during the upload is sent too, as the option's own id: the number 1, not a
  // string.
  expect(fields.map((field) => field.default)).toEqual([['b.jpg'], 1])
})

it('sends nothing while a picture can not be uploaded or an answer is missing', async () => {
  vi.spyOn(app, '_upLoad').mockRejectedValue(undefined)
  const post = vi.spyOn(app, '_postP')
  expect(await submit(openForm([pictures('a')]))).toEqual({})
  expect(await submit(openForm([{ field_type: '1', name: '姓名', required: '1', default: '' }]))).toEqual({})
  // The message about the name is the first in the list, so the failed upload before it has put no
  // modal there.
  expect([post.mock.calls.length, layers.modals[0].content]).toEqual([0, '姓名不能为空'])
})

it('an answer that nobody can see is none, and all else goes back as it came', async () => {
  // init does nothing here; the two regions set by hand are the ones that names are looked up in.
  vi.spyOn(regionData, 'init').mockResolvedValue()
  regionData.allData = [
    { value: '330000000', label: '浙江省' },
    { value: '330100000', label: '杭州市' },
  ]
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: {} })
  const meal = [{ id: 1, balanceone: '上午' }]
  // In turn: a choice of an option that doesn't exist, a choice of which only 1 exists, a known
  // region, an unknown region, and a field full of nulls.
  const came = settleNulls([
    { field_type: 4, name: '时段', meal, default: 0, note: null },
    { field_type: '5', name: '时段', meal, default: '1,7' },
    { field_type: '11', name: '地区', default: '330000000,330100000,0' },
    { field_type: '11', name: '地区', default: '990000000,990100000,0' },
    { field_type: '1', name: null, default: null, meal: '' },
  ]) as FormField[]
  const form = openForm(came)
  await vi.runAllTimersAsync()
  expect(form.findAll('.picker-row .value').map((row) => row.text())).toEqual([
    '请选择',
    '浙江省杭州市',
    '请选择',
  ])
  await submit(form)
  const [, sent] = post.mock.calls[0] as [string, { value: string }]
  const fields = JSON.parse(new util.Base64().decode(sent.value)) as FormField[]
  // 0 is no option and becomes empty, `1,7` keeps 1, the known region goes back with its closing
  // 0, the unknown one becomes empty, and null stays null.
  expect(fields.map((field) => field.default)).toEqual(['', '1', '330000000,330100000,0', '', null])
  // Members the form has no reason to touch keep even their type: the kind is still a number and
  // the empty `meal` still a string.
  expect([fields[0].field_type, fields[0].note, fields[4].name, fields[4].meal]).toEqual([4, null, null, ''])
})

it('a picture that was stored without an address is not sent, and does not fill a required field', async () => {
  vi.spyOn(app, '_upLoad').mockResolvedValue({ file_id: 1 } as StoredFile)
  const post = vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, data: {} })
  // The only picture gets no file_path, so after the upload nothing is left and the required field
  // counts as empty.
  expect(await submit(openForm([{ ...pictures('a'), default: ['blob:a'] }]))).toEqual({})
  expect([post.mock.calls.length, layers.modals[0].content]).toEqual([0, '照片不能为空'])
  // Here `stored.jpg` remains and fills the field. The submit before posted nothing, so this is
  // call 0.
  await submit(openForm([pictures('a')]))
  const [, sent] = post.mock.calls[0] as [string, { value: string }]
  expect(JSON.parse(new util.Base64().decode(sent.value))).toMatchObject([{ default: ['stored.jpg'] }])
})

it('each region field keeps its own region', async () => {
  const region = { field_type: '11', name: '地区', tips: '请选择' }
  const form = openForm([{ ...region, citytype: '1' }, region])
  // The click must come before the event: getComponent takes the first picker it finds, so it is
  // the clicked row that settles which field gets the region.
  const choose = async (row: number, label: string, cityCode: string[]) => {
    await form.findAll('.picker-row')[row].trigger('click')
    form.getComponent(CityPicker).vm.$emit('onConfirm', { label, cityCode, value: [] })
    await flushPromises()
  }
  // With citytype 1 the district is dropped: its code is kept as 0 and its name isn't shown.
  await choose(0, '浙江省-杭州市-西湖区', ['33', '3301', '330106'])
  await choose(1, '上海市-市辖区-静安区', ['31', '3101', '310106'])
  expect(form.findAll('.picker-row .value').map((row) => row.text())).toEqual([
    '浙江省杭州市',
    '上海市市辖区静安区',
  ])
  // The last event carries both fields, which shows that the second choice left the first one
  // alone.
  const [list] = form.emitted('changeFormDatas')!.at(-1) as [FormField[]]
  expect(list.map((field) => field.default)).toEqual(['33,3301,0', '31,3101,310106'])
})

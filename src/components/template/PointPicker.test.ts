import { shallowMount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import PointPicker from './PointPicker.vue'

test('no map opens when the person has left while the phone was looking for its position', async () => {
  const $page = { closed: false }
  let find = (_position: object) => {}
  vi.spyOn(app, 'getLocation').mockReturnValue(new Promise((resolve) => (find = resolve)) as never)
  const picker = shallowMount(PointPicker, { global: { mocks: { $page } } })
  const choice = picker.vm.choose({ lat: '', lng: '' })
  $page.closed = true
  picker.unmount()
  find({ latitude: 30, longitude: 120 })
  expect(await choice).toBeNull()
})

/*
 * Drives the form that binds a mobile number from the first click to the closed layer, with fake
 * timers and a mocked _postP. The form is looked up in the page's layerHost and not in the
 * button's own markup, so each test opens it on an OpenPage of its own.
 */
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { layers } from '@/platform/dialogs'
import { OpenPage, startPages, stopPages } from '@/platform/pages'
import { store } from '@/store'
import BindMobileButton from './BindMobileButton.vue'

const MOBILE = '13912340000'

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  startPages()
  // The store outlives a test, so the number that one test binds has to be emptied for the next.
  store.commit('userInfo', { user_id: 7, mobile: '' })
})
afterEach(() => {
  stopPages()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const openForm = async () => {
  const $page = new OpenPage('pages/subPages/payOnline/index')
  const layer = mount(BindMobileButton, { props: { bindNumber: MOBILE }, global: { mocks: { $page } } })
  await layer.trigger('click')
  const form = $page.layerHost.querySelector('form')!
  const code = form.querySelector<HTMLInputElement>('.code input')!
  code.value = '123456'
  // Setting the value by script fires no event, so the form would not hear of the code without
  // this one.
  code.dispatchEvent(new Event('input'))
  const submit = () => {
    form.dispatchEvent(new Event('submit'))
    return flushPromises()
  }
  return { layer, submit, isOpen: () => Boolean($page.layerHost.querySelector('.is-shown form')) }
}

test('after a lost answer the account is read, and a number that it lacks can be sent again', async () => {
  const user = { code: 1, data: { userInfo: { user_id: 7, mobile: '' } } }
  // A new Response for each call, since a body can be read only once. The account in it still
  // lacks the number.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(JSON.stringify(user)))
  const bind = vi.spyOn(app, '_postP').mockRejectedValueOnce(undefined)
  const { layer, submit, isOpen } = await openForm()
  await submit()
  await vi.advanceTimersByTimeAsync(100)
  expect([layers.loading, layers.toast?.title]).toEqual([null, '没有收到结果，页面已更新，请核对'])
  bind.mockResolvedValue({ code: 1, msg: '绑定成功', data: null })
  // Two submits at once may send only one request: with the lost one before, that makes two.
  await Promise.all([submit(), submit()])
  expect(bind).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(1500)
  expect(isOpen()).toBe(false)
  expect(layer.emitted('onBindSuccess')).toEqual([[{ mobile: MOBILE }]])
  expect(store.state.userInfo?.mobile).toBe(MOBILE)
})

test('a bound number is known though the page was left at once', async () => {
  vi.spyOn(app, '_postP').mockResolvedValue({ code: 1, msg: '绑定成功', data: null })
  const { layer, submit } = await openForm()
  await submit()
  // The button is gone before the timers move on, yet the number must reach the store, beside the
  // user_id that was there.
  layer.unmount()
  await vi.advanceTimersByTimeAsync(1500)
  expect(store.state.userInfo).toMatchObject({ user_id: 7, mobile: MOBILE })
})

import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import LoginPage from './newlogin.vue'

afterEach(() => {
  vi.restoreAllMocks()
})

test('a late answer leaves alone what is typed into another form', async () => {
  let answer = () => {}
  const post = vi.spyOn(app, '_postP').mockImplementation(() => {
    return new Promise(
      (resolve) => (answer = () => resolve({ code: 1, msg: '密码已更新', data: null } as never)),
    )
  })
  const page = mount(LoginPage, { global: { stubs: { VanIcon: true } } })
  page.vm.loginTypeChange('forget')
  Object.assign(page.vm, { mobile: '13800000000', passWord: 'b', againPassword: ' b ', verCode: '1' })
  page.vm.formSubmit()
  expect(post).toHaveBeenCalledOnce()
  page.vm.loginTypeChange('login')
  page.vm.mobile = '13800000000'
  answer()
  await flushPromises()
  expect(page.vm.mobile).toBe('13800000000')
})

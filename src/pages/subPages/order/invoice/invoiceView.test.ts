import { flushPromises, shallowMount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import InvoiceView from './invoiceView.vue'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['with its picture', { file_id: '7', file_path: 'a.png' }, true],
  ['without a picture', { file_id: '0', file_path: '' }, false],
  ['whose picture has no address', { file_id: 7 }, false],
])('an invoice %s: %j', async (_, file, isOffered) => {
  vi.spyOn(app, '_getP').mockResolvedValue({ code: 1, msg: '', data: [{ status: 1, ...file }] })
  const $page = new OpenPage('pages/subPages/order/invoice/invoiceView')
  const page = shallowMount(InvoiceView, { global: { mocks: { $page } } })
  $page.run('load', { invoice_id: '1' })
  await flushPromises()
  expect([page.find('img').exists(), page.text().includes('下载发票')]).toEqual([isOffered, isOffered])
})

import { flushPromises, mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { app } from '@/common/app'
import { OpenPage } from '@/platform/pages'
import CheckoutPage from './checkout.vue'
import type SubmitBar from './checkout/components/SubmitBar.vue'

export type Answers = Record<string, (params: Record<string, unknown>) => unknown>

/** For tests: what the back end says to each route; nothing else is there. */
export const answerWith = (answers: () => Answers) => {
  const ask = async (route: string, params = {}) => {
    const data = await answers()[route]?.(params)
    return { code: 1, data: data ?? {} } as never
  }
  vi.spyOn(app, '_getP').mockImplementation(ask)
  vi.spyOn(app, '_postP').mockImplementation(ask)
}

/** The page of a query, with a payment sheet that only takes the order. `shallow` leaves out most of its parts. */
export const openCheckout = async (query: Record<string, string>, shallow = false) => {
  const pay = vi.fn()
  const $page = new OpenPage('pages/subPages/flow/checkout')
  vi.spyOn($page, 'isTop').mockReturnValue(true)
  const OrderPayPopups = {
    template: '<i />',
    methods: {
      pay,
      close(this: { showList: boolean }) {
        this.showList = false
      },
    },
    data: () => ({ isBusy: false, isUnderWay: false, showList: false }),
  }
  const shown = { SubmitBar: false, DetailFields: false, ShopOrders: false }
  const sheets = { DaySheet: true, PopupView: true, BottomSheet: true }
  const page = mount(CheckoutPage, {
    shallow,
    global: { mocks: { $page }, stubs: { PageLoading: true, OrderPayPopups, ...(shallow ? shown : sheets) } },
  })
  const { vm } = page
  const bar = vm.$refs.submitBar as InstanceType<typeof SubmitBar>
  $page.run('load', query)
  $page.run('show')
  await flushPromises()
  return { page, vm, bar, pay, $page }
}

export type Checkout = Awaited<ReturnType<typeof openCheckout>>

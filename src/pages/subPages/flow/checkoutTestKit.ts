import { flushPromises, mount } from '@vue/test-utils'
import { vi } from 'vitest'
import { app } from '@/common/app'
import type { Basis } from '@/common/basis'
import CalendarPrice from '@/components/page/pageComponents/CalendarPrice.vue'
import { OpenPage, pages } from '@/platform/pages'
import type { Appointed } from '../subscribe/api'
import CheckoutPage from './checkout.vue'
import type SubmitBar from './checkout/components/SubmitBar.vue'
import PriceBox from './checkout/components/PriceBox.vue'

/** For tests: the checkout as a buyer has it before him, and a back end that says what the test wants. */

export type Answers = Record<string, (params: Record<string, unknown>) => unknown>

/** What the back end says to each route; nothing else is there. */
export const answerWith = (answers: () => Answers) => {
  const ask = async (route: string, params = {}) => {
    const data = await answers()[route]?.(params)
    return { code: 1, data: data ?? {} } as never
  }
  vi.spyOn(app, '_getP').mockImplementation(ask)
  vi.spyOn(app, '_postP').mockImplementation(ask)
}

/** Open or not there at all. */
const Sheet = {
  props: ['show'],
  emits: ['clickmask', 'close'],
  template: '<div v-if="show"><slot name="corner" /><slot /></div>',
}

/** The page of a query, with a payment sheet that only takes the order, unless the test wants the real one. */
export const openCheckout = async (query: Record<string, string>, hasSheet = false) => {
  const pay = vi.fn(async (_read: () => Record<string, unknown>): Promise<undefined> => undefined)
  const $page = new OpenPage('pages/subPages/flow/checkout')
  vi.spyOn($page, 'isTop').mockReturnValue(true)
  const OrderPayPopups = {
    props: ['basis'],
    template: '<i />',
    methods: {
      pay,
      close(this: { showList: boolean }) {
        this.showList = false
      },
    },
    data: () => ({ isBusy: false, isUnderWay: false, showList: false }),
  }
  const stubs = {
    PageLoading: true,
    OrderPayPopups: hasSheet ? false : OrderPayPopups,
    DaySheet: true,
    PopupView: Sheet,
    BottomSheet: Sheet,
  }
  const page = mount(CheckoutPage, { global: { mocks: { $page }, stubs } })
  const { vm } = page
  const bar = vm.$refs.submitBar as InstanceType<typeof SubmitBar>
  $page.run('load', query)
  $page.run('show')
  await flushPromises()

  /** What bears this label, or has it in its text. */
  const find = (label: string, place = 0) => {
    const all: HTMLElement[] = [...page.element.querySelectorAll('button, [role=checkbox], [role=switch]')]
    const labelled = all.filter((one) =>
      [one.getAttribute('aria-label'), one.textContent.trim()].includes(label),
    )
    return (labelled.length ? labelled : all.filter((one) => one.textContent.includes(label)))[place]
  }
  const tap = async (label: string, place = 0) => {
    const found = find(label, place)
    if (!found) throw new Error(`Nothing to tap reads "${label}".`)
    found.click()
    await flushPromises()
  }
  const comeBack = () => {
    $page.run('show')
    return flushPromises()
  }
  /** Gives what the appointment page was told. */
  const appoint = async (choice: Partial<Appointed> & { storeId?: number; storeBus?: string }, place = 0) => {
    await tap('选择预约时间', place)
    const asked = pages.pop()!
    const { time = '', endTime = '', storeId: id, storeBus: name, remarkSub = '' } = choice
    const { store = { id, name } } = choice
    asked.answer!({ time, endTime, store, remarkSub } satisfies Appointed)
    await comeBack()
    return asked.options
  }
  return {
    page,
    vm,
    appoint,
    bar,
    pay,
    $page,
    tap,
    comeBack,
    offers: (label: string) => Boolean(find(label)),
    /** Takes the first one that is offered. */
    takeCoupon: async () => {
      await tap('优惠')
      await page.get('article').trigger('click')
      await flushPromises()
    },
    /** "20260501" */
    chooseDay: async (id: string) => {
      await tap('使用日期')
      page.getComponent(CalendarPrice).vm.$emit('on-day-click', { id, disabled: false })
      await tap('确认')
    },
    total: () => String(page.getComponent(PriceBox).props('total')),
    /** Label and amount of each row. */
    bill: () =>
      page
        .getComponent(PriceBox)
        .props('rows')
        .map(({ label, value }) => `${label} ${value}`),
    basis: () => bar.paySheet().$props.basis as Basis,
    /** What is posted; nothing where the checkout refuses. */
    submit: async () => {
      pay.mockClear()
      await flushPromises()
      await tap('提交订单')
      return pay.mock.lastCall?.[0]() as Record<string, any> | undefined // eslint-disable-line
    },
  }
}

export type CheckoutOnScreen = Awaited<ReturnType<typeof openCheckout>>

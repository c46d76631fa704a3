import type { Numeric, ServerLink } from '@/common/records'

/** One of the operator's shortcuts at the left of a footer. */
export interface Shortcut {
  input: string
  link?: ServerLink | string
  image: string
  /** 1 service, 2 call, 3 a page, 4 and 5 share. */
  type?: Numeric
}

/** Where the operator has set none. */
export const DEFAULT_SHORTCUTS: Shortcut[] = [
  {
    input: '订单',
    link: 'pages/mainPages/order/index?type=all',
    image: 'static/images/goods/flow.png',
    type: '3',
  },
  {
    input: '客服',
    link: 'pages/mainPages/index/index',
    image: 'static/images/goods/service.png',
    type: '1',
  },
]

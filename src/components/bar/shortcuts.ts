import type { Shortcut } from '@/common/records'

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

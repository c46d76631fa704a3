import { lacksWechat, type PayProvider } from '@/platform/payment'

export interface PayWay {
  /** As the back end calls it, and the operator's setting `pay_type`, which says whether it is offered. */
  id: string
  /** Nothing for the balance: the operator has a word of his own for it. */
  name?: string
  thumb: string
  /** Who has the money in the end: the back end takes it from the balance by itself, a provider has to be asked. */
  takenBy: PayProvider | 'balance'
  /** Why this phone can't pay so; empty where it can. */
  findObstacle?: () => Promise<string>
}

const NO_WECHAT = '手机上没有安装微信，请安装后再试，或改用其他方式（如有）'

/** The ways to pay, as people see them one below the other. */
export const PAY_WAYS: PayWay[] = [
  {
    id: 'wechat',
    name: '微信',
    thumb: 'static/images/checkout/weixin.png',
    takenBy: 'wechat',
    findObstacle: async () => ((await lacksWechat()) ? NO_WECHAT : ''),
  },
  {
    id: 'alipay',
    name: '支付宝',
    thumb: 'static/images/checkout/zhifubao.png',
    takenBy: 'alipay',
  },
  {
    id: 'balance',
    thumb: 'static/images/checkout/yue.png',
    takenBy: 'balance',
  },
]

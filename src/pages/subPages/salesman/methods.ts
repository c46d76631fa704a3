export interface WithdrawalMethod {
  id: number
  text: string
  logo: string
  /** What the back end calls it. */
  en: string
}

export const METHODS: WithdrawalMethod[] = [
  { id: 1, text: '微信', logo: 'static/images/checkout/weixin.png', en: 'wechat' },
  { id: 2, text: '银行卡', logo: 'static/images/checkout/card.svg', en: 'bank_card' },
]

export const shownMethods = (list: WithdrawalMethod[], codes: string[]) =>
  codes.length ? list.filter(({ en }) => codes.includes(en)) : list

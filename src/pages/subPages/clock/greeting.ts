const GREETINGS: [until: number, words: string][] = [
  [6, '晚上好，'],
  [11, '早上好，'],
  [13, '中午好，'],
  [18, '下午好，'],
  [23, '晚上好，'],
]

/** By the hour of the phone's clock. */
export const greetingAt = (hour: number) => GREETINGS.find(([until]) => hour < until)?.[1] ?? '你好，'

export const greet = (name = '') => greetingAt(new Date().getHours()) + name

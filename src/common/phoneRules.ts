import { isSame } from './values'

/** The back end's forms differ in what they take for a mobile number. */

/** The back end may hide digits of a stored number ("138****0000"). If nobody changes it, it is sent back like that. */
export const isAsProposed = (text: unknown, proposed: unknown) =>
  isSame(text, proposed) && /\D/.test(String(text))

/** For login, registration, delivery addresses, and picking up an order in a store. */
export const isMobile = (text: string, proposed?: unknown) =>
  /^1[3-9]\d{9}$/.test(text) || isAsProposed(text, proposed)

/** For the holders of tickets: only prefixes that are in use in mainland China. */
export const isMainlandMobile = (phone: unknown, proposed?: unknown) =>
  /^1(3\d|4[014-9]|5[0-35-9]|6[2567]|7[0-8]|8\d|9[0-35-9])\d{8}$/.test(String(phone ?? '')) ||
  isAsProposed(phone, proposed)

/** For addresses and applications. */
export const mobileFault = (phone: string, proposed?: unknown) => {
  if (!phone) return '手机号不能为空'
  if (isMobile(phone, proposed)) return ''
  return phone.length === 11 ? '手机号不符合要求' : '手机号长度有误'
}

import { isSame } from './values'

/** Each form has its own idea of a mobile number, and keeps it. */

/** A recorded number may hide digits, as "138****0000": untouched it goes back as it came. */
export const isAsProposed = (text: unknown, proposed: unknown) =>
  isSame(text, proposed) && /\D/.test(String(text))

/** Login, registration, delivery addresses, and picking up an order in a store. */
export const isMobile = (text: string, proposed?: unknown) =>
  /^1[3-9]\d{9}$/.test(text) || isAsProposed(text, proposed)

/** People whom a ticket names: the prefixes that are given out in mainland China. */
export const isMainlandMobile = (phone: unknown, proposed?: unknown) =>
  /^1(3\d|4[014-9]|5[0-35-9]|6[2567]|7[0-8]|8\d|9[0-35-9])\d{8}$/.test(String(phone ?? '')) ||
  isAsProposed(phone, proposed)

/** What addresses and applications say of a number. */
export const mobileFault = (phone: string, proposed?: unknown) => {
  if (!phone) return '手机号不能为空'
  if (isMobile(phone, proposed)) return ''
  return phone.length === 11 ? '手机号不符合要求' : '手机号长度有误'
}

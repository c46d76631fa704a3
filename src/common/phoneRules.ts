/** Each form has its own idea of a mobile number, and keeps it. */

/** Login, registration, delivery addresses, and picking up an order in a store. */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** People whom a ticket names: the prefixes that are given out in mainland China. */
export const isMainlandMobile = (phone: unknown) =>
  /^1(3\d|4[014-9]|5[0-35-9]|6[2567]|7[0-8]|8\d|9[0-35-9])\d{8}$/.test(String(phone ?? ''))

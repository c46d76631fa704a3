/** Each form has its own idea of a mobile number, and keeps it. */

/** Login, registration, and picking up an order in a store. */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** Changing a delivery address. */
export const isEditedAddressMobile = (text: string) => /^1[3578]\d{9}$/.test(text)

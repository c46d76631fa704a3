import { pause } from '@/common/timing'

const LATE = 2000

/**
 * After a payment: the provider's notice to the back end may be late, and a record that still asks for the money is
 * read once more. `read` never rejects.
 */
export const readPaid = async (read: () => Promise<unknown>, asksForMoney: () => boolean) => {
  await read()
  if (!asksForMoney()) return
  await pause(LATE)
  await read()
}

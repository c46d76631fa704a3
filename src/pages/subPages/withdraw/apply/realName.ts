import { isSame } from '@/common/values'
import type { Bank, RealName } from './api'

/**
 * The form has no field for the bank: the recorded one goes along, or the first of the list. Where either could not
 * be read, nothing but the recorded one may be sent.
 */
export const bankToSend = (banks?: Bank[] | null, record?: RealName | null) => {
  if (!record || !banks?.length) return record?.bank_card_id
  return (banks.find(({ id }) => isSame(id, record.bank_card_id)) ?? banks[0]).id
}

import { expect, test } from 'vitest'
import { bankToSend } from './realName'

const banks = [{ id: 3 }, { id: 7 }]

test.each([
  ['the recorded bank', banks, { bank_card_id: '7' }, 7],
  ['the first bank for an unknown one', banks, { bank_card_id: 9 }, 3],
  ['the first bank for none', banks, {}, 3],
  ['the recorded bank without a list', null, { bank_card_id: 9 }, 9],
  ['no bank without a record', banks, null, undefined],
])('%s goes along', (_, list, record, bank) => {
  expect(bankToSend(list, record)).toBe(bank)
})

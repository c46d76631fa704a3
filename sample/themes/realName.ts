/*
 * Stores a user's name and ID number on the user record once the number passes its checksum, and
 * reads both back from there.
 */
import { Done, needUser, Refusal, type Routes, type Theme } from '../theme.ts'

const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** The last sign of an ID number follows from the others. */
const isIdNumber = (text: string) => {
  // Too short or non-digit text makes the sum NaN, and the pattern below rejects it. A remainder
  // of 2 after division by 11 calls for X as the last sign.
  const sum = WEIGHTS.reduce((total, weight, place) => total + weight * Number(text[place]), 0)
  return /^\d{17}[\dX]$/.test(text) && '10X98765432'[sum % 11] === text[17]
}

const routes: Routes = {
  'user.index/verifyRealInfo': (call) => {
    const { real_name, real_idcard } = needUser(call)
    return { user: { real_name, real_idcard, real_bank_card: '', bank_card_id: '' } }
  },
  'user.index/verifyReal': (call) => {
    const user = needUser(call)
    const { real_name: name, real_idcard: number } = call.params
    if (!name || !number) throw new Refusal('请填写姓名和身份证号')
    if (!isIdNumber(number)) throw new Refusal('姓名与身份证号不一致，请核对后重试')
    user.real_name = name
    user.real_idcard = number
    return new Done('恭喜您！认证成功！')
  },
}

export default { routes } satisfies Theme

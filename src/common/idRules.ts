/** The last place of a whole number follows from the others. */
const hasRightEnd = (id: string) =>
  [...id].reduce((rest, place) => (rest * 2 + (/x/i.test(place) ? 10 : Number(place))) % 11, 0) === 1

/**
 * Asked before a typed ID number is sent, if it isn't the one on record. Nobody is refused: travel permits have eight digits,
 * passports also letters, and of a stored number the back end may hide digits.
 */
export const idQuestion = (id = '', recorded = '') => {
  if (id === recorded || !/^[\dX]+$/i.test(id)) return undefined
  if (![15, 18].includes(id.length)) return '号码不足18位，仍要提交吗？'
  return id.length === 18 && !hasRightEnd(id) ? '号码可能有误，仍要提交吗？' : undefined
}

/**
 * Asked before a typed ID number is sent. Nobody is refused: travel permits have eight digits, passports also letters, and of
 * a stored number the back end may hide digits.
 */
export const idQuestion = (id = '') =>
  /^[\dX]+$/i.test(id) && ![15, 18].includes(id.length) ? '号码不足18位，仍要提交吗？' : undefined

/** How goods stand on these pages: with long pictures where the operator wants them for lists ("2"). */
export const cardStyle = (longIn: unknown) => ({
  display: Array.isArray(longIn) && longIn.map(String).includes('2') ? '1-2' : '3',
})

import { isChosen } from '@/common/values'

/** How goods stand on these pages: with long pictures where the operator wants them for lists ("2"). */
export const cardStyle = (longIn: unknown) => ({
  display: isChosen(longIn, 2) ? '1-2' : '3',
})

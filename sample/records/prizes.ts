import { themeMemory } from '../theme.ts'

export interface Prize {
  /** What its code says: a lottery's own code, or the ids of the contest, the prize and the winner, joined by "-". */
  id: string
  name: string
  isUsed: boolean
}

/** What customers have won and may fetch once. */
export const prizes = themeMemory((): Prize[] => [
  { id: 'LK8830', name: '手冲体验课一节', isUsed: false },
  { id: '12-0-2001', name: '桂花拿铁一杯', isUsed: false },
  { id: '7-1-2001', name: '杯垫一套', isUsed: false },
])

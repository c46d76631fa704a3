import type { AppSetting } from '@/common/records'
import { toNumber } from '@/common/values'
import type { RepairInfo } from './api'
import { isOffered } from './types'

/** How far somebody has come towards the next card. */
export interface Task {
  id: string
  title: string
  text: string
  /** Above 100 when there is more than the card costs. */
  percent: number
  barText: string
}

const bar = (progress: number, target: number) => ({
  percent: (progress / target) * 100,
  barText: progress > 0 ? `${progress}/${target}` : '',
})

export const clockTasks = (info: RepairInfo, setting: AppSetting): Task[] => {
  const kinds = [
    { id: 'cumulative', word: '累计打卡', isOpen: true },
    { id: 'continuity_m', word: '连续早打卡', isOpen: isOffered(setting, '1') },
    { id: 'continuity_n', word: '连续晚打卡', isOpen: isOffered(setting, '2') },
  ] as const
  return kinds.flatMap(({ id, word, isOpen }) => {
    const target = toNumber(info[id])
    if (target <= 0 || !isOpen) return []
    const progress = toNumber(info[`${id}_clock_progress`])
    return {
      id,
      title: `${word}${info[`${id}_clock_num`] ?? ''}次`,
      text: `已打卡${progress}次，再打卡${Math.max(0, target - progress)}次得1张补签卡`,
      ...bar(progress, target),
    }
  })
}

export const pointsTask = ({ integral, user_integral: own }: RepairInfo): Task | null => {
  const price = toNumber(integral)
  if (price <= 0) return null
  return {
    id: 'integral',
    title: '积分兑换补签卡',
    text: `每${price}积分，可兑换1张补签卡`,
    ...bar(toNumber(own), price),
  }
}

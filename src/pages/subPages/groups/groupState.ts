import { isZero } from '@/common/values'
import type { Group } from './api'

export type GroupState = 'running' | 'complete' | 'failed'

const STATES = new Map<unknown, GroupState>([
  [1, 'complete'],
  [2, 'failed'],
  [3, 'complete'],
])

/** Undefined for a number that the app doesn't know. */
export const groupState = (group: Pick<Group, 'status'> | null) =>
  isZero(group, 'status') ? 'running' : STATES.get(Number(group?.status))

export interface GroupStep {
  title: string
  note: string
  /** How far the group has come. */
  current?: boolean
  ticked?: boolean
}

/** From the choice of the goods to the end of the group. */
export const groupSteps = (state?: GroupState): GroupStep[] => {
  const hasEnded = state === 'complete' || state === 'failed'
  const [title, note] =
    state === 'failed' ? ['失败', '拼团失败'] : state ? ['人满成功', '拼团成功'] : ['', '']
  return [
    { title: '选择商品', note: '开团/参团', ticked: true },
    { title: '邀请好友', note: '好友参团', current: state === 'running', ticked: state === 'running' },
    { title, note, current: hasEnded, ticked: hasEnded },
  ]
}

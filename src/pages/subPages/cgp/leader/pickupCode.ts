import { pageLink } from '@/platform/routes'
import { getParams, safeDecode, scene_decode } from '@/common/util'
import { isRecord, readJson } from '@/common/values'
import type { LoadOptions } from '@/platform/routes'

/** Whose goods a buyer's code stands for; both may be empty. */
export interface PickupCode {
  user_id: string
  order_id: string
}

const sceneOf = (text: string): PickupCode => {
  const { a: order_id = '', b: user_id = '' } = scene_decode(getParams('scene', text, true))
  return { user_id, order_id }
}

const readRecord = (text: string): PickupCode | undefined => {
  const record = readJson(text)
  if (record === undefined) return undefined
  const { user_id, order_id } = isRecord(record) ? record : {}
  return { user_id: String(user_id ?? ''), order_id: String(order_id ?? '') }
}

/** Nothing for a text that is no code at all. */
export const readPickupCode = (text: string): PickupCode | undefined => {
  const whole = safeDecode(text)
  if (text.includes('scene')) {
    // Decoded as a whole, the scene would end at its own "&".
    const code = sceneOf(text)
    return code.user_id || code.order_id ? code : sceneOf(whole)
  }
  if (!text.includes('http')) return readRecord(text)
  const [user_id = '', order_id = ''] = ['user_id', 'order_id'].map((name) => getParams(name, whole, true))
  return { user_id, order_id }
}

export const handoverRoute = ({ user_id, order_id }: PickupCode) =>
  pageLink('pages/subPages/cgp/selectgoods/selectgoods', { user_id, order_id })

/** Whose goods the hand-over page was opened for. */
export const buyerOf = ({ user_id = '', order_id = '', scene }: LoadOptions): PickupCode => {
  const scanned = scene_decode(scene)
  return {
    user_id: safeDecode(user_id) || scanned.user_id || '',
    order_id: safeDecode(order_id) || scanned.order_id || scanned.o || '',
  }
}

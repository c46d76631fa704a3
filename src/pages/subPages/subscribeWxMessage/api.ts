import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { listOf, withLists } from '@/common/values'

/** A kind of message that the back end can send. */
export interface MessageKind {
  name: string
  scene_desc: string
  /** How many more of them the user has allowed. */
  number?: Numeric
}

export interface MessageGroup {
  title: string
  data?: MessageKind[]
}

export const fetchMessageGroups = async () =>
  listOf(withLists((await app._postP<MessageGroup[] | null>('Subscribe/getUserSubscribe')).data, 'data'))

export const fetchTemplateIds = async (op: string) =>
  listOf((await app._postP<string[] | null>('wxapp.sub/getIds', { op })).data)

export const addSubscription = (type: string) => app._postP('Subscribe/editSubscribeNum', { type })

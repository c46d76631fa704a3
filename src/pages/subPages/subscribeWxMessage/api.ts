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

/** 1: the page offers the operator's contacts. */
export const fetchServiceSwitch = async () =>
  (await app._postP<{ apply_open?: Numeric } | null>('setting/index')).data?.apply_open

export const fetchMessageGroups = async () =>
  listOf(withLists((await app._postP<MessageGroup[] | null>('Subscribe/getUserSubscribe')).data, 'data'))

export const fetchTemplateIds = async (op: string) =>
  listOf((await app._postP<string[] | null>('wxapp.sub/getIds', { op })).data)

export const addSubscription = (type: string) => app._postP('Subscribe/editSubscribeNum', { type })

/*
 * Sends the requests of the red packet page, all under one root route. The packet's answer is
 * merged into a single record before it is handed on, while entering a group and taking a packet
 * give back the plain answer.
 */
import { app } from '@/common/app'
import { expectRecord, listOf, withLists } from '@/common/values'
import { mergeDetail, type PacketAnswer } from './packets'

/** What the page was opened with, or the one id of the person's last step. */
export type Keys = Record<string, unknown>

const ROOT = 'redenvelopes.Redenvelopes'

export const fetchPacket = async (keys: Keys) => {
  const { data } = await app._getP<PacketAnswer | null>(`${ROOT}/redEnvelopesShowData`, keys)
  return mergeDetail(withLists(expectRecord(data), 'join_user'))
}

/**
 * The action is part of the route's name: 'open' asks for `openRedEnvelopesGroup`, 'join' for
 * `joinRedEnvelopesGroup`.
 */
export const enterGroup = (action: 'open' | 'join', keys: Keys) =>
  app._getP(`${ROOT}/${action}RedEnvelopesGroup`, keys)

export const takePacket = (keys: Keys) => app._getP(`${ROOT}/userReceiveRedEnvelopes`, keys)

export interface Success {
  avatarUrl?: string
  text?: string
}

export const fetchSuccesses = async (keys: Keys) => {
  const { data } = await app._getP<Success[] | null>(`${ROOT}/barrage`, { ...keys, no_login: 1 })
  return listOf(data)
}

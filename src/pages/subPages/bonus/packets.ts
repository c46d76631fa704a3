import { now, secondsUntil } from '@/common/dates'
import type { ImageRecord, Numeric, State } from '@/common/records'
import { removeEmpty, removePoint } from '@/common/util'
import { isMissing, isRecord, isSame, toNumber } from '@/common/values'
import type { PacketValidity } from '@/components/page/packetValidity'

export interface Member {
  user_id?: Numeric
  avatarUrl?: string
  nickName?: string
  /** The member's share. */
  money?: Numeric
}

/** What the operator has set up. */
interface Activity extends PacketValidity {
  /** 20: a full group earns each member a packet; anything else: its members split a sum. */
  type?: Numeric
  money?: Numeric
  /** 20: a background of the operator's own. */
  activity_back?: Numeric
  back_image_id?: ImageRecord | ImageRecord[]
  use_rule?: string
}

/** An activity, a group or a packet: whatever the person has come to. */
export interface Packet extends Activity {
  /** 1 the activity, 2 the person's group, 3 a group to join, 4 a packet that was taken, 5 a group that is over. */
  code?: Numeric
  /** The activity while there is no group, then the group. */
  id?: Numeric
  activity_id?: Numeric
  join_user?: Member[]
  /** Members still missing. */
  last_num?: Numeric
  /** Unix seconds. */
  over_time?: Numeric
  /** 2 full, 3 over. */
  status?: State<1 | 2 | 3>
  popup?: { avatarUrl?: string }
}

export type PacketAnswer = Packet & { activity_data?: Activity & { id?: Numeric } }

export const mergeDetail = ({ activity_data: activity, ...answer }: PacketAnswer): Packet => {
  const merged: Packet = { ...answer, ...removeEmpty({ ...activity, id: undefined }) }
  return { ...merged, money: isMissing(merged.money) ? '' : removePoint(merged.money) }
}

export const viewOf = ({ code }: Packet) => toNumber(code) || 1

export const isInGroup = ({ join_user: members = [] }: Packet, user: Numeric) =>
  members.some(({ user_id: id }) => isSame(id, user))

/** What somebody has got: his own share of a sum that was split. Nothing where the record doesn't say. */
export const shareOf = ({ type, money, join_user: members = [] }: Packet, user: Numeric) =>
  isSame(type, 20) ? money : members.find(({ user_id: id }) => isSame(id, user))?.money

/** A moment early, so that nobody joins a group that ends meanwhile. */
const isExpired = ({ code, over_time: end }: Packet) =>
  !isSame(code, 1) && !isMissing(end) && Number(end) < now() + 2

export const isFull = (packet: Packet) => [2, 3].includes(viewOf(packet)) && isSame(packet.status, 2)

export interface Arrival {
  packet: Packet
  popup: 'receive' | 'open' | ''
}

/** The record as it is to be shown to this person, and the popup that opens with it. */
export const arrive = (packet: Packet, user: Numeric): Arrival => {
  if (isRecord(packet.popup)) return { packet, popup: 'receive' }
  if (isExpired(packet)) return { packet: { ...packet, code: 5 }, popup: '' }
  return { packet, popup: isFull(packet) && isInGroup(packet, user) ? 'open' : '' }
}

export const secondsLeft = ({ over_time: end }: Packet) => secondsUntil(end)

/** What its members do with the packet. */
export const verbOf = ({ type }: Packet) => (isSame(type, 20) ? '领取' : '瓜分')

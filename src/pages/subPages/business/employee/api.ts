import { app } from '@/common/app'
import type { Numeric, PageOf } from '@/common/records'
import { cameAsNull, choicesOf, expectRecord, pageWithLists } from '@/common/values'

/** Somebody who works for the merchant. */
export interface Clerk {
  id: Numeric
  avatarUrl?: string
  name?: string
  /** 1: may work. */
  status?: Numeric
  /** 1: an administrator, else a clerk. */
  type?: Numeric
}

export const fetchClerks = async (bus_id: string, page: number) => {
  const { data } = await app._getP<PageOf<Clerk> | null>('merchant.index/saleclerkIndex', { bus_id, page })
  return pageWithLists(data)
}

/** Switches to and fro: whoever may work may not afterwards, and the other way round. */
export const switchClerk = (id: Numeric) => app._getP('merchant.index/status', { id })

export interface ClerkDetail extends Omit<Clerk, 'id'> {
  mobile?: Numeric
  store_id?: Numeric
  password?: Numeric
  /** Missing if it can't be read: then the stored rights stay. "" if there are none. */
  power?: Numeric[] | ''
  user_id?: Numeric
}

export const fetchClerk = async (id: Numeric, bus_id: string) => {
  const { data } = await app._getP<ClerkDetail>('merchant.index/saleclerkDetail', { id, bus_id })
  const clerk = expectRecord(data)
  // For a clerk without any right the back end may send `null`.
  const isEmpty = clerk.power === '' || cameAsNull(clerk, 'power')
  clerk.power = isEmpty ? '' : choicesOf(clerk.power)
  return clerk
}

/** What the editor sends. */
export interface SavedClerk {
  id: string
  bus_id: Numeric
  name: string
  mobile: string
  type: Numeric
  status: 0 | 1
  store_id: Numeric
  password: string
  /** A list: an empty one is sent too, or the clerk would keep the rights that were taken away. */
  power: string[]
  /** Of the invitation that a new clerk has accepted. */
  code?: string
  user_id?: Numeric
}

export const saveClerk = (clerk: Partial<SavedClerk>) => app._getP('merchant.index/Addedit', { ...clerk })

export const removeClerk = (id: string) => app._getP('merchant.index/delete', { id })

export interface NewInvitation {
  code: string
  /** A picture. */
  qrcode: string
}

export const createInvitation = async (bus_id: string) =>
  expectRecord((await app._getP<NewInvitation>('merchant.index/addQrcode', { bus_id })).data)

/** Whoever has accepted; an empty text until then. */
export const fetchAcceptance = async (code: string, bus_id: string) =>
  (await app._getP<{ avatarUrl?: string } | ''>('merchant.index/monitor', { code, bus_id })).data

/** The merchant that invites. */
export interface Host {
  logo?: string
  name?: string
  /** QR code of the operator's public account. */
  wechat_url?: string
}

export const fetchHost = async (code: string) =>
  expectRecord((await app._getP<Host>('merchant.index/getCodeData', { code })).data)

export const acceptInvitation = (code: string) => app._getP('merchant.index/empower', { code })

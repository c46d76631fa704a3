import { isMobile } from '@/common/phoneRules'
import type { Numeric } from '@/common/records'
import { isMissing, isSame, isZero } from '@/common/values'
import type { MerchantStore } from '@/components/merchant/api'
import type { ClerkDetail, SavedClerk } from './api'

export const CLERK = 0
export const ADMINISTRATOR = 1

export const ROLES = [
  { text: '店员', value: CLERK },
  { text: '管理员', value: ADMINISTRATOR },
]

export const RIGHTS = { hxorder: '订单核销', seedata: '查看交易数据', addsal: '店员管理' }

export type Right = keyof typeof RIGHTS

const KEYS = Object.keys(RIGHTS) as Right[]

/** Only administrators may look after clerks. */
export const rightsOf = (role: Numeric) =>
  KEYS.filter((key) => key !== 'addsal' || isSame(role, ADMINISTRATOR))

export interface ClerkForm {
  name: string
  mobile: string
  /** Empty: none chosen yet. */
  type: Numeric
  store_id: Numeric
  /** A new one: the stored one never stands in the form. */
  password: string
  isEnabled: boolean
  rights: Record<Right, boolean>
  /** What the operator lets him do besides. */
  otherRights: string[]
}

export const newClerk = (stores: MerchantStore[]): ClerkForm => ({
  name: '',
  mobile: '',
  type: '',
  store_id: stores[0]?.id ?? '',
  password: '',
  isEnabled: true,
  rights: { hxorder: true, seedata: true, addsal: false },
  otherRights: [],
})

export const readClerk = (clerk: ClerkDetail, stores: MerchantStore[]): ClerkForm => {
  const { name = '', mobile = '', type = '', status, power } = clerk
  const rights = (power || []).map(String)
  return {
    name,
    mobile: String(mobile),
    type: isZero(clerk, 'type') ? CLERK : type,
    store_id: stores.find(({ id }) => isSame(id, clerk.store_id))?.id ?? '',
    password: '',
    isEnabled: isSame(status, 1),
    rights: {
      hxorder: rights.includes('hxorder'),
      seedata: rights.includes('seedata'),
      addsal: rights.includes('addsal'),
    },
    otherRights: rights.filter((right) => !Object.hasOwn(RIGHTS, right)),
  }
}

interface Checks {
  isNew: boolean
  hasStores: boolean
  isPasswordTyped: boolean
  recorded?: Partial<ClerkDetail> | null
}

/** Why a clerk can't be saved; the first mistake counts. */
export const faultOf = (form: ClerkForm, { isNew, hasStores, isPasswordTyped, recorded }: Checks) => {
  const { name, mobile, type, store_id, password } = form
  const isClerk = isSame(type, CLERK)
  if (!name) return '请填写姓名'
  if (!isMobile(mobile, recorded?.mobile)) return '请填写正确手机号'
  if (isClerk && !password && (isNew || isPasswordTyped)) return '请填写店员核销密码'
  if (isClerk && isPasswordTyped && !/^\d{4}$/.test(password)) return '请填写4位密码'
  if (isMissing(type)) return '请选择店员身份'
  return isClerk && hasStores && isMissing(store_id) ? '请选择所在门店' : ''
}

/**
 * Rights whose switch the role hides go along as they were last set. The password leaves the phone only if somebody has
 * typed it.
 */
export const savedClerk = (form: ClerkForm, isPasswordTyped: boolean): Omit<SavedClerk, 'id' | 'bus_id'> => ({
  name: form.name,
  mobile: form.mobile,
  type: form.type,
  status: form.isEnabled ? 1 : 0,
  store_id: isSame(form.type, ADMINISTRATOR) ? 0 : form.store_id,
  password: isPasswordTyped && isSame(form.type, CLERK) ? form.password : '',
  power: [...KEYS.filter((key) => form.rights[key]), ...form.otherRights],
})

import { isMainlandMobile } from '@/common/phoneRules'
import { levelsOf } from '@/common/regionData'
import { isOn } from '@/common/values'
import type { SalesmanApplication, SalesmanForm } from './api'

const FIELDS = ['real_name', 'real_mobile', 'prce', 'city', 'area', 'detail_address'] as const

/** A region's code of 0 stands for none. */
export const formOf = (record: SalesmanApplication = {}) => {
  const fields = FIELDS.map((name) => [name, isOn(record[name]) ? String(record[name]) : ''])
  return Object.fromEntries(fields) as unknown as SalesmanForm
}

/** What stands in the form already stays, and a region as a whole: it may end with its province. */
export const filledForm = (form: SalesmanForm, record: SalesmanApplication) => {
  const { prce, city, area } = form
  const typed = Object.entries(form).filter(([, value]) => value)
  return { ...formOf(record), ...Object.fromEntries(typed), ...(prce && { prce, city, area }) }
}

/** What is wrong with the form, or nothing. */
export const faultOf = (
  { real_name, real_mobile, prce, city, area, detail_address }: SalesmanForm,
  recorded: SalesmanApplication = {},
) => {
  if (!real_name) return '请填写姓名'
  if (!real_mobile) return '请填写联系电话'
  if (!isMainlandMobile(real_mobile, recorded.real_mobile)) return '手机号码格式不正确'
  const codes = [prce, city, area]
  const hasRegion = codes.slice(0, levelsOf(codes)).every(Boolean)
  return hasRegion && detail_address ? '' : '请填写详细地址'
}

const BUTTONS: Record<string, string> = { 1: '等待审核', 2: '已同意', 3: '重新提交' }

export const buttonOf = ({ status }: SalesmanApplication) => BUTTONS[Number(status)] ?? '立即提交'

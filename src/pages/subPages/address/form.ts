import { mobileFault } from '@/common/phoneRules'
import type { Numeric } from '@/common/records'
import type { Answer } from '@/common/requests'
import type { Address, AddressForm } from './api'

export const emptyForm = (): AddressForm => ({
  name: '',
  phone: '',
  detail: '',
  region: '',
  default: '0',
  lat: '',
  lng: '',
})

export const SAVING = { wait: '提交中...', done: ({ msg }: Answer) => msg || '保存成功' }

const isEmpty = (value: Numeric | undefined) => value === undefined || value === ''

/** Why an address can't be saved; the first mistake counts. */
export const faultOf = (form: AddressForm, needsPosition: boolean, recorded?: Address) => {
  const [province, city] = form.region.split(',')
  if (!form.name) return '收件人不能为空'
  const wrongPhone = mobileFault(form.phone, recorded?.phone)
  if (wrongPhone) return wrongPhone
  if (needsPosition && (isEmpty(form.lat) || isEmpty(form.lng))) return '经纬度不能为空,请重新选择地址'
  if (!province || !city) return '省市区不能空'
  return form.detail ? '' : '详细地址不能为空'
}

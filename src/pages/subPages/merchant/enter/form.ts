import { mobileFault } from '@/common/phoneRules'
import { isSame } from '@/common/values'
import type { MerchantApplication } from '@/components/merchant/api'

export interface ApplicationForm {
  merchantName: string
  userName: string
  merchantMobile: string
  detailadress: string
  /** Names and codes of province, city and district. */
  region: string[]
  code: string[]
}

export const isAsked = ({ businessForm }: MerchantApplication, part: 'region' | 'address' | 'quaimg') =>
  isSame(businessForm?.[part], 1)

const CAPITAL = [
  { id: '110000000', value: '北京市' },
  { id: '110100000', value: '北京市' },
  { id: '110101000', value: '东城区' },
]

const proposedRegion = ({ province, city, region }: MerchantApplication) => {
  const areas = [province, city, region].map((area, level) => (area?.id ? area : CAPITAL[level]))
  return { region: areas.map(({ value }) => value), code: areas.map(({ id }) => String(id)) }
}

/** What stands in the form at first. Only an edited application keeps its region. */
export const startOf = (
  application: MerchantApplication,
  { isEdited = false, mobile = '' } = {},
): ApplicationForm => {
  const { merchantName, userName, merchantMobile, detailadress, region, code } = application.data ?? {}
  const own = isEdited && region && code ? { region: region.split(','), code: code.split(',') } : undefined
  return {
    merchantName: merchantName ?? '',
    userName: userName ?? '',
    merchantMobile: String(merchantMobile || mobile),
    detailadress: detailadress ?? '',
    ...(isAsked(application, 'region') ? (own ?? proposedRegion(application)) : { region: [], code: [] }),
  }
}

/** The pictures that the back end has already. */
export const storedPictures = ({ data: { merchantImage = [], image } = {} }: MerchantApplication) => {
  const ids = image ? String(image).split(',') : []
  return merchantImage.flatMap((file_path, place) => (file_path ? { file_path, file_id: ids[place] } : []))
}

/** It is under review or approved: there is nothing to send. */
export const isFiled = ({ status }: MerchantApplication) => isSame(status, 1) || isSame(status, 2)

/** Why the application can't be sent; the first mistake counts. */
export const faultOf = (form: ApplicationForm, application: MerchantApplication, proposedMobile = '') => {
  if (!form.merchantName) return '商家名称不能为空'
  if (!form.userName) return '姓名不能为空'
  const wrongMobile = mobileFault(form.merchantMobile, proposedMobile)
  if (wrongMobile) return wrongMobile
  if (isAsked(application, 'region') && !form.code.length) return '省市区不能空'
  return isAsked(application, 'address') && !form.detailadress ? '详细地址不能为空' : ''
}

/** As the back end takes it. */
export const formToSend = (form: ApplicationForm, application: MerchantApplication) => ({
  merchantName: form.merchantName,
  userName: form.userName,
  merchantMobile: form.merchantMobile,
  detailadress: isAsked(application, 'address') ? form.detailadress : '',
  region: form.code.join(','),
  id: application.data?.id,
})

/** Where a sent application leads; nothing: back. */
export const wayOn = ({ submit }: MerchantApplication) => {
  if (isSame(submit?.type, 1)) return 'pages/mainPages/index/index'
  if (isSame(submit?.type, 2)) return 'pages/mainPages/user/index'
  return isSame(submit?.type, 3) ? submit?.value : ''
}

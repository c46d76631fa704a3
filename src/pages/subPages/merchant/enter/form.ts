import { mobileFault } from '@/common/phoneRules'
import { levelsOf, regionName } from '@/common/regionData'
import { isOn, isSame } from '@/common/values'
import type { MerchantApplication, StoredApplication } from '@/components/merchant/api'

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

type Region = Pick<ApplicationForm, 'region' | 'code'>

/** A code begins with that of the province, and of the city, in which it lies. */
const codeAbove = (code: string, level: number) => code.slice(0, 2 * level + 2).padEnd(9, '0')

/** Code 0 stands for none. */
const known = (code: unknown) => (isOn(code) ? String(code) : '')

/** As far as it is known: some cities have no districts. Only where nothing is known, it is the capital's centre. */
const proposedRegion = ({ province, city, region }: MerchantApplication): Region => {
  const proposed = [province, city, region]
  const areas = proposed.some((area) => isOn(area?.id)) ? proposed : CAPITAL
  const ids = areas.map((area) => known(area?.id))
  const code = ids.map((id, level) => {
    const below = ids.slice(level).find(Boolean)
    return id || (below ? codeAbove(below, level) : '')
  })
  return { region: code.map((id, level) => (id && areas[level]?.value) || regionName(id)), code }
}

/** Names without codes, or codes without names, have to be chosen again: nobody would see what is sent. */
const storedRegion = ({ region = '', code = '' }: StoredApplication = {}): Region | undefined => {
  const names = String(region).split(',')
  const codes = String(code).split(',').map(known)
  const [hasNames, hasCodes] = [names, codes].map((parts) => parts.some(Boolean))
  if (!hasNames && !hasCodes) return undefined
  return hasNames && hasCodes ? { region: names, code: codes } : { region: [], code: [] }
}

/** What stands in the form at first: what was stored, else what is proposed. */
export const startOf = (application: MerchantApplication, mobile = ''): ApplicationForm => {
  const { data } = application
  const { merchantName, userName, merchantMobile, detailadress } = data ?? {}
  return {
    merchantName: merchantName ?? '',
    userName: userName ?? '',
    merchantMobile: String(merchantMobile || mobile),
    detailadress: detailadress ?? '',
    ...(isAsked(application, 'region')
      ? (storedRegion(data) ?? proposedRegion(application))
      : { region: [], code: [] }),
  }
}

/** The pictures that the back end has already. */
export const storedPictures = ({ data: { merchantImage = [], image } = {} }: MerchantApplication) => {
  const ids = image ? String(image).split(',') : []
  return merchantImage.flatMap((file_path, place) => (file_path ? { file_path, file_id: ids[place] } : []))
}

/** It is under review or approved: there is nothing to send. */
export const isFiled = ({ status }: MerchantApplication) => isSame(status, 1) || isSame(status, 2)

/** Who has recruited the merchant. A colleague whose link is opened once the application is filed has not. */
export const recruiterOf = (application: MerchantApplication, asked?: string) =>
  String((!isFiled(application) && asked) || application.data?.salesman_id || '')

/** Why the application can't be sent; the first mistake counts. */
export const faultOf = (form: ApplicationForm, application: MerchantApplication, proposedMobile = '') => {
  if (!form.merchantName) return '商家名称不能为空'
  if (!form.userName) return '姓名不能为空'
  const wrongMobile = mobileFault(form.merchantMobile, proposedMobile)
  if (wrongMobile) return wrongMobile
  const [province, city] = form.code
  const hasRegion = city || (province && levelsOf(form.code) === 1)
  if (isAsked(application, 'region') && !hasRegion) return '省市区不能空'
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

import type { MerchantApplication, StoredApplication } from '../../src/components/merchant/api.ts'
import { now } from '../clock.ts'
import { picture } from '../pictures.ts'
import { addBusiness } from '../records/businesses.ts'
import { isReviewed, service } from '../records/operator.ts'
import { cities } from '../records/places.ts'
import { bindMerchant } from '../records/salesmen.ts'
import type { Shop } from '../shop.ts'
import { Done, needUser, Refusal, themeMemory, type Call, type Theme } from '../theme.ts'
import { appoint, backOffice } from './backOffice.ts'
import { REGIONS } from './site.ts'
import { UPLOADS } from './uploads.ts'

interface KeptApplication extends StoredApplication {
  id: number
  user_id: number
  /** 1 under review, 2 approved, 3 refused. */
  status: number
  /** Unix seconds. */
  sent: number
  reason: string
  merchantImage: string[]
  image: string
}

/** The newest first. */
export const merchantApplications = themeMemory(() => [] as KeptApplication[])

const line = (text: string) => `<p>${text}</p>`

const SETTING: MerchantApplication = {
  ...service,
  status: 0,
  businessForm: { region: '1', address: '1', quaimg: '1' },
  province: { id: '330000000', value: '浙江省' },
  // In which of its districts, the applicant says himself.
  city: { id: '330100000', value: '杭州市' },
  agreement: [
    '<b>入驻须知</b>',
    '1. 请上传营业执照；餐饮商家另需食品经营许可证。',
    '2. 我们在 3 个工作日内完成审核，结果会通知到您的手机。',
    '3. 首年免平台服务费，之后按成交金额的 2% 收取。',
    '4. 商品和服务须与店内一致；顾客未使用的券可以随时退款。',
  ]
    .map(line)
    .join(''),
  submit: { type: 2 },
}

const ownOf = ({ shop, user }: Call) =>
  merchantApplications(shop).find(({ user_id: id }) => id === user?.user_id)

/** The applicant runs his shop from now on, and a salesman may have brought him. */
const letIn = (shop: Shop, application: KeptApplication) => {
  const { user_id, merchantName, userName: name, salesman_id, region = '', detailadress } = application
  const mobile = String(application.merchantMobile)
  const { lat, lng } = cities.find((city) => region.includes(city.name)) ?? cities[0]
  const address = `${region.split(',').filter(Boolean).at(-1) ?? ''}${detailadress}`
  const { id: bus_id } = addBusiness(shop.businesses, String(merchantName), { mobile, address, lat, lng })
  const user = shop.users.find((one) => one.user_id === user_id)!
  appoint(shop, user, { bus_id, name, mobile, type: 1, power: ['hxorder', 'seedata', 'addsal'] })
  bindMerchant(shop, bus_id, Number(salesman_id))
}

/** Shops that want to sell here. */
export default {
  routes: {
    'Live/getBusinessSetting': (call) => {
      const own = ownOf(call)
      const isReopened = own?.status === 3 && call.params.enterType === '1'
      const { status, reason } = own && !isReopened ? own : { status: 0, reason: '' }
      return { ...SETTING, status, reason, data: own ?? [] }
    },
    'Live/addBusinessLive': (call) => {
      const { user_id } = needUser(call)
      const own = ownOf(call)
      if (own?.status === 1) throw new Refusal('您的申请正在审核中，请耐心等待')
      if (own?.status === 2) throw new Refusal('您已经入驻成功')
      const { merchantName, userName, merchantMobile, detailadress, region: code = '' } = call.params
      const { merchantImage: image = '', salesman_id } = call.params
      if (!merchantName || !userName || !merchantMobile) throw new Refusal('请填写完整的申请信息')
      const known = new Map(own?.image.split(',').map((id, place) => [id, own.merchantImage[place]]))
      const applications = merchantApplications(call.shop)
      applications.unshift({
        id: applications.length + 1,
        user_id,
        status: 1,
        sent: now(),
        reason: '',
        merchantName,
        userName,
        merchantMobile,
        detailadress,
        code,
        salesman_id,
        image,
        region: code
          .split(',')
          .map((area) => REGIONS[area])
          .filter(Boolean)
          .join(','),
        merchantImage: image
          ? image.split(',').map((id) => known.get(id) ?? `${call.origin ?? ''}${UPLOADS}${id}`)
          : [],
      })
      return new Done('提交成功')
    },
  },
  pass(shop) {
    for (const one of merchantApplications(shop)) {
      if (one.status !== 1 || !isReviewed(one.sent)) continue
      const isExact = /\d/.test(one.detailadress ?? '')
      one.status = isExact ? 2 : 3
      if (isExact) letIn(shop, one)
      else one.reason = '店铺地址请写到门牌号，再提交一次。'
    }
  },
  /** The clerk would like to have a shop too. */
  history(shop) {
    const clerk = backOffice(shop).posts[1]
    merchantApplications(shop).push({
      id: 1,
      user_id: clerk.user_id,
      status: 3,
      sent: 0,
      merchantName: '小路的自行车铺',
      reason: '营业执照照片不够清晰，请重新拍摄后再提交；店铺地址请写到门牌号。',
      userName: clerk.name,
      merchantMobile: clerk.mobile,
      detailadress: '文三路附近',
      region: '浙江省,杭州市,西湖区',
      code: '330000000,330100000,330106000',
      salesman_id: 7,
      image: '9001,9002',
      merchantImage: [picture('📄', { tone: 40 }), picture('🚲', { tone: 150 })],
    })
  },
} satisfies Theme

import { app } from '@/common/app'
import { getUserId } from '@/common/login'
import { isRefusal } from '@/common/lostConnection'
import type { Numeric } from '@/common/records'
import type { Params } from '@/common/requests'
import type { ShareWords } from '@/common/sharing'
import { withLists } from '@/common/values'
import type { ServiceRecord } from '@/components/contact/ServiceContacts.vue'

/** An application as the back end keeps it. */
export interface StoredApplication {
  id?: Numeric
  merchantName?: string
  userName?: string
  merchantMobile?: Numeric
  /** Names and codes of province, city and district, joined by ",". */
  region?: string
  code?: string
  detailadress?: string
  /** Addresses and, joined by ",", the file ids of the same pictures. */
  merchantImage?: string[]
  image?: string
  salesman_id?: Numeric
}

interface Area {
  id: Numeric
  value: string
}

/** What an application needs, and how far the person's own has come. */
export interface Application extends ServiceRecord {
  /** 0 to be filled in, 1 under review, 2 approved, 3 refused. */
  status?: Numeric
  reason?: string
  data?: StoredApplication
  /** "1": this part is asked for. */
  businessForm?: Partial<Record<'region' | 'address' | 'quaimg', Numeric>>
  province?: Area
  city?: Area
  region?: Area
  /** HTML. */
  agreement?: string
  share?: ShareWords
  /** Where a sent application leads: 1 home, 2 the user centre, 3 the route in `value`. */
  submit?: { type?: Numeric; value?: string }
}

/** `isEdited`: with everything that a refused application held. */
export const fetchApplication = async ({ isEdited = false } = {}) => {
  const query = { enterType: isEdited ? '1' : '0', user_id: getUserId() }
  const { data } = await app._postP<Application | null>('Live/getBusinessSetting', query)
  if (!data || !['0', '1', '2', '3'].includes(String(data.status)))
    throw new Error('The answer does not say how the application stands')
  return withLists(data, 'data.merchantImage')
}

export interface Salesman {
  salesman_id?: Numeric
  real_name?: string
}

/** An empty record for somebody whom the back end doesn't know. */
export const fetchSalesman = async (salesman_id: Numeric): Promise<Salesman> => {
  try {
    return (await app._getP<Salesman | null>('salesman.Salesman/salesman', { salesman_id })).data || {}
  } catch (failure) {
    if (isRefusal(failure)) return {}
    throw failure
  }
}

export const sendApplication = (form: Params) =>
  app._postP('Live/addBusinessLive', { ...form, user_id: getUserId() })

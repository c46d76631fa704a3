/*
 * Loads and sends a merchant's application for the current user, and looks up the salesman who is
 * named with it. Both the query and the sent form take the user's id from the login at the moment
 * of the call.
 */
import { app } from '@/common/app'
import { getCurrentId } from '@/common/login'
import { outcomeOf } from '@/common/lostConnection'
import type { Numeric } from '@/common/records'
import type { Params } from '@/common/requests'
import { isZero } from '@/common/values'
import { fetchMerchantApplication } from '@/components/merchant/api'

/** `isEdited`: with everything that a refused application held. */
export const fetchApplication = async ({ isEdited = false } = {}) => {
  const query = { enterType: isEdited ? '1' : '0', user_id: getCurrentId() }
  const application = await fetchMerchantApplication(query)
  if (isZero(application, 'status')) application.status = 0
  // Compared as text, so 2 and '2' both pass; a missing status becomes 'undefined' and throws.
  if (!['0', '1', '2', '3'].includes(String(application.status)))
    throw new Error('The answer does not say how the application stands')
  return application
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
    // Only a refusal means that nobody was found; other failures go on to the caller, who mustn't
    // take them for an unknown salesman.
    if (outcomeOf(failure) === 'refused') return {}
    throw failure
  }
}

export const sendApplication = (form: Params) =>
  app._postP('Live/addBusinessLive', { ...form, user_id: getCurrentId() })

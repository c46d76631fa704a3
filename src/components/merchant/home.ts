import type { Numeric } from '@/common/records'
import type { PageLink } from '@/config/pageTable'
import { pageLink } from '@/platform/routes'
import { fetchWorkplaces } from './api'

/** Whoever works for several merchants comes to this one: without the id the back end picks one of them. */
export const merchantHome = (bus_id: Numeric) => pageLink('pages/subPages/business/index', { bus_id })

/** By the merchant's name alone. Whoever works for several, none of this name, chooses. An empty list may be wrong. */
export const findMerchantHome = async (name?: string): Promise<PageLink> => {
  const places = await fetchWorkplaces()
  const own = places.length === 1 ? places[0] : places.find((place) => place.name === name)
  if (own) return merchantHome(own.bus_id)
  return places.length ? 'pages/subPages/business/change' : merchantHome('')
}

import type { Numeric } from '@/common/records'
import type { PageLink } from '@/config/pageTable'
import { pageLink } from '@/platform/routes'
import { fetchWorkplaces } from './api'

/** Who works for several merchants goes on at this one: without it the back end chooses, and his next code goes astray. */
export const merchantHome = (bus_id: Numeric) => pageLink('pages/subPages/business/index', { bus_id })

/** Of a merchant that is known by name alone: where none of his is called so, he chooses. An empty list says nothing. */
export const findMerchantHome = async (name?: string): Promise<PageLink> => {
  const places = await fetchWorkplaces()
  const own = places.length === 1 ? places[0] : places.find((place) => place.name === name)
  if (own) return merchantHome(own.bus_id)
  return places.length ? 'pages/subPages/business/change' : merchantHome('')
}

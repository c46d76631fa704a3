import type { OpenPage } from '@/platform/pages'

const OF_MERCHANT = 'pages/subPages/withdraw/business/index'

/** After a withdrawal: where the rest of the same earnings stands. Without a merchant they are the person's own. */
export const showEarnings = (page: OpenPage, bus_id = '') => {
  if (!bus_id) page.replace('pages/subPages/withdraw/list/list')
  else if (page.below()?.route === OF_MERCHANT) page.back()
  else page.replace(OF_MERCHANT, { bus_id })
}

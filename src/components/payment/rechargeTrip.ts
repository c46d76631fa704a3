import { carriedKeys, CHECKOUT, keepCarried, type Purchase } from '@/components/purchase/checkoutRoute'
import { findPage, type PageLink, type PageRoute } from '@/config/pageTable'
import { pageLink, type LoadOptions } from '@/platform/routes'

/** Whoever lacks balance fills it up on the way, and comes back to the checkout that waits. */

const RECHARGE = 'pages/subPages/balance/recharge' satisfies PageRoute

/** From a page whose purchase no address describes: it waits below. */
export const rechargeFrom = (page: PageRoute) => pageLink(RECHARGE, { type: 1, url: page })

/** After a restart no checkout waits below: the link opens it anew, if its keys can describe the purchase. */
export const rechargeRoute = (purchase: Purchase): PageLink => {
  const keys = carriedKeys(purchase)
  return keys ? `${RECHARGE}?type=1&url=${CHECKOUT}&${keys}` : RECHARGE
}

/** Where the recharge began, with the keys that came along; empty where the link names no page. */
export const returnRoute = (query: LoadOptions) => {
  const url = (query.url ?? '').replace(/^\//, '')
  if (!findPage(url)) return ''
  const keys = keepCarried(query)
  return keys ? `${url}?${keys}` : url
}

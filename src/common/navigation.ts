import { findPage, type Linked, type PageRoute } from '@/config/pageTable'
import { isPhone } from '@/platform/system'
import { showToast } from '@/platform/dialogs'
import { goBack, pages, pushPage, replacePage, topPage } from '@/platform/pages'
import { parseRoute, withQuery, type Query } from '@/platform/routes'
import { store } from '@/store'
import type { ServerLink } from './records'
import { showError } from './messages'
import { postP, type Answer } from './requests'
import { scene_decode } from './util'
import { isRecord } from './values'

/** Tab pages until the operator's menu has arrived. */
const TAB_ROUTES: readonly string[] = [
  'pages/mainPages/index/index',
  'pages/subPages/category/index',
  'pages/subPages/comment/index',
  'pages/mainPages/user/index',
  'pages/subPages/member/index/index',
  // No longer a page. Callers know the others by their places in this list.
  'pages/mainPages/goodshop/goodshop',
  'pages/subPages/merchant/enter/enter',
  'pages/subPages/flow/index',
  'pages/subPages/card/index',
] satisfies (PageRoute | 'pages/mainPages/goodshop/goodshop')[]

const WEB_VIEW = 'pages/mainPages/index/webview'

export type OnRefused = (answer: Answer) => void

export interface Destination<Url extends string = string> {
  url?: Linked<Url> | ServerLink
  /** Runs once the page has opened. */
  success?: () => void
  redirectTo?: boolean
  query?: Query
}

export const getTabBarLinks = () => [...TAB_ROUTES]

/** Escapes nothing, and leaves out empty values, among them the number 0. */
export const urlEncode = (record: Record<string, unknown> = {}) =>
  Object.entries(record)
    .filter(([, value]) => Boolean(value))
    .flatMap(([key, value]) => (Array.isArray(value) ? value : [value]).map((item) => `${key}=${item}`))
    .join('&')

export const getSceneData = (options?: Record<string, string>) =>
  options?.scene ? scene_decode(options.scene) : {}

/** Where an operator's link leads: he writes a text or a record, with or without "/" in front. */
export const pathOf = (link: unknown) => {
  const path = isRecord(link) ? link.path : link
  return typeof path === 'string' ? path.replace(/^\//, '') : ''
}

/** The page of an entry in the operator's menu, which may have gaps. */
export const tabPath = (item?: { pagePath?: string | ServerLink } | null) => pathOf(item?.pagePath)

const isTabPage = (url: string) => {
  const { tabBar } = store.state
  return tabBar ? tabBar.list.some((item) => tabPath(item) === url) : TAB_ROUTES.includes(url)
}

const isPage = (url: string) => Boolean(findPage(parseRoute(url).route))

/** A route of the back end: `changeLink` asks it for the way. */
export const changeLinkStatus = (url: string) => url.includes('api/')

export const navigationTo = <Url extends string>(
  { url: link, ...how }: Destination<Url>,
  onRefused?: OnRefused,
): void => {
  if (isRecord(link)) return openLink(link, onRefused, how)
  const { success, redirectTo = false, query } = how
  const url = pathOf(link)
  if (!url) return showToast('敬请期待')
  const target = withQuery(url, query)
  const isTab = isTabPage(target)
  // "api/" may also stand in a page's query, in the address of a picture.
  if (changeLinkStatus(target) && !isPage(target)) changeLink(target, onRefused)
  else if (isTab && pages.at(-2)?.url === target) {
    // Opened once more, the back key would lead from it to itself.
    goBack()
    success?.()
  } else if (isTab || redirectTo) replacePage(target, success)
  else pushPage(target, success)
}

/** `named`: shows whose web page it is, as somebody else than the operator has chosen the address. */
export const webViewRoute = (address: string, { named = false } = {}) =>
  `${WEB_VIEW}?link=${encodeURIComponent(address)}${named ? '&named=1' : ''}`

/** Asks a route of the back end for the address of a web page, and opens that. */
export const changeLink = async (url: string, onRefused?: OnRefused) => {
  const route = url.replace('api/', '')
  const asker = topPage()
  try {
    const { data } = await postP<{ url: string }>(route)
    if (data?.url && asker?.isTop()) navigationTo({ url: webViewRoute(data.url) })
  } catch (refusal) {
    const answer = refusal as Answer | undefined
    if (answer?.code === 3 && route.includes('bargeCar.BargeCar/login')) onRefused?.(answer)
  }
}

/** "+86 (571) 8888-6666", "0571-88886666 转 8", "13800000000", "400-800-1234" or "*100#". */
const PHONE =
  /(?:\*[\d*]+#|\+\d[\d -]*(?:\(\d+\)[\d -]*)?|(?:\(\d{3,4}\) *|0\d{2,3}[ -]+)?(?:\d{7,}|\d{3,6}(?:[ -]\d{3,8}(?!\d)){0,2}))(?:\s*(?:转|ext\.?)\s*\d+)?/gi

/** The first whole number in what a shop has written: "客服1：0571-88886666转8（9:00-21:00）或13800000000". */
export const dialledNumber = (text: unknown) => {
  const numbers =
    String(text ?? '')
      .normalize('NFKC')
      .replace(/\p{Pd}+/gu, '-')
      .match(PHONE) ?? []
  const isWhole = (number: string) => number.replace(/\D/g, '').length > 4
  const number = numbers.find(isWhole) ?? numbers[0] ?? ''
  return number.replace(/转|ext\.?/gi, ',').replace(/[^\d+*#,]/g, '')
}

export const callPhone = (number: unknown) => {
  const address = `tel:${dialledNumber(number).replaceAll('#', '%23')}`
  if (address === 'tel:') return
  if (isPhone()) window.open(address, '_system')
  else location.href = address
}

/** For links that the operator has set in a layout or a menu. */
export const openLink = (
  link: ServerLink | string | null | undefined,
  onRefused?: OnRefused,
  how: Omit<Destination, 'url'> = {},
) => {
  if (!isRecord(link)) {
    const url = pathOf(link)
    if (withQuery(url, how.query) !== topPage()?.route) navigationTo({ ...how, url }, onRefused)
    return
  }
  const { path, app_id: appId } = link as ServerLink
  const type = String(link.type)
  if (!path) showToast('敬请期待')
  if (type === '12' && path) navigationTo({ ...how, url: webViewRoute(path) }, onRefused)
  if (type === '13' && appId) showError('当前渠道不支持跳转到小程序')
  if (type === '14' && path) callPhone(path)
  if (type === '99' && path) navigationTo({ ...how, url: path }, onRefused)
}

import { HOME, type PageRoute } from '@/config/pageTable'
import { safeDecode, scene_decode } from '@/common/util'

/** QR codes and shared cards name their page by one of these keys. */
const aUrl: Record<string, PageRoute> = {
  good: 'pages/subPages/goods/index/index',
  group: 'pages/subPages/groups/index/index',
  bargain: 'pages/subPages/bargain/index/index',
  store: 'pages/subPages/store/index',
  dealer: 'pages/subPages/dealer/index/goods',
  drawlotter: 'pages/subPages/drawlotter/index/index',
  fabulou: 'pages/subPages/fabulous/index',
  memberpay: 'pages/subPages/member/memberpay/memberpay',
  cgp: 'pages/subPages/cgp/index/index',
  card: 'pages/subPages/card/index',
  phoneBill: 'pages/subPages/phoneBill/index',
  merchant: 'pages/subPages/merchant/enter/enter',
  cardCreateOrder: 'pages/subPages/card/createOrder',
  dining: 'pages/subPages/goods/qrorder/qrorder',
  selfcancel: 'pages/mainPages/order/selfcancel',
}

/** The parameters behind the first "?", not decoded. Of "a=b=c" the value is b. */
export const getRequestParameters = (text: string) => {
  const query = text.split('?')[1] || text
  const parameters: Record<string, string | undefined> = {}
  for (const piece of query.split('&')) {
    const [name, value] = piece.split('=')
    if (name) parameters[name] = value
  }
  return parameters
}

export const objParseParam = (record: unknown) =>
  typeof record === 'object' && record !== null && !Array.isArray(record)
    ? Object.entries(record)
        .map(([name, value]) => `${name}=${value ?? ''}`)
        .join('&')
    : ''

export const objParseUrlAndParam = (route: string, record: unknown) => {
  const query = objParseParam(record)
  return (route || '/') + (query && `?${query}`)
}

/** A group leader's code holds "reg_id=5" or only "5". */
const leaderOf = (param = '') => scene_decode(param).reg_id ?? (/^\d+$/.test(param) ? param : undefined)

/** The route that an entry link leads to; one that names no page leads home. */
export const entryRoute = (q = '') => {
  const { aUrl: key = '', ...parameters } = getRequestParameters(safeDecode(q))
  if (!Object.hasOwn(aUrl, key)) return HOME
  const { param } = parameters
  const leader = key === 'cgp' && leaderOf(param)
  return objParseUrlAndParam(aUrl[key], {
    ...parameters,
    ...(param !== undefined && { scene: param }),
    ...(leader && { reg_id: leader }),
  })
}

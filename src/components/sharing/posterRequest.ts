/*
 * Turns a poster's type and the page's data into a request, posts it, and converts the drawing
 * that comes back into the input of the platform's drawer. The route and the renamed keys come
 * from one table, and the answer's data is handed on unchanged. It may be a string instead of a
 * drawing, so a caller has to tell the two apart before laying it out. The layout adds each
 * group's offset to its items and sorts them into pictures and texts.
 */
import { app } from '@/common/app'
import type { Numeric } from '@/common/records'
import { listOf, toNumber } from '@/common/values'
import type { PosterInput, PosterText } from '@/platform/poster'

export type PosterType =
  | 'goods'
  | 'store'
  | 'dealer'
  | 'evaluate'
  | 'luck'
  | 'praise'
  | 'member'
  | 'cgp'
  | 'cardBag'
  | 'phoneBill'
  | 'salesman'
  | 'goodsCollection'
  | 'free_id'
  | 'cardBagOrder'
  | 'clock'

/** What a poster is about. */
export type PosterData = Record<string, unknown>

/**
 * Measures may come as numbers or as text, so they go through toNumber before any sum. Keys not
 * named here are allowed as well, and for a text they are passed on to the drawer as style.
 */
interface DrawingItem {
  type: string
  x?: Numeric
  y?: Numeric
  width?: Numeric
  height?: Numeric
  url?: string
  isCircular?: boolean
  radius?: Numeric
  maxWidth?: Numeric
  maxLine?: Numeric
  lineHeight?: Numeric
  fontSize?: Numeric
  text?: Numeric | null
  [style: string]: unknown
}

/** How the back end wants a poster drawn. */
export interface Drawing {
  width: Numeric
  height: Numeric
  children?: { x?: Numeric; y?: Numeric; children?: DrawingItem[] }[]
  /** The link that the poster leads to. */
  a_url?: string
}

type Keys = (data: PosterData) => PosterData

const none: Keys = () => ({})

/**
 * A type that is added to PosterType without an entry here does not compile. The keys are laid
 * over the page's data and do not replace it, so a route with none still sends the rest of that
 * data.
 */
const ROUTES: Record<PosterType, [route: string, keys: Keys]> = {
  goods: ['goods/getQrcode', ({ pId, activitysId }) => ({ goods_id: pId, activitys_id: activitysId || '' })],
  store: ['merchant.index/getQrcode', ({ pId }) => ({ bus_id: pId })],
  dealer: ['user.dealer.user/getQrcode', none],
  evaluate: ['comment/getPoster', ({ pId }) => ({ evaluate_id: pId })],
  luck: ['luck.luck/getQrcode', ({ pId }) => ({ luck_id: pId })],
  praise: ['praise.Praise/poster', ({ pId }) => ({ praise_id: pId })],
  member: ['member.Member/getQrcode', none],
  cgp: ['cgp.Reg/getQrcode', none],
  cardBag: ['card.card/poster', none],
  phoneBill: ['phoneBill.Index/poster', none],
  salesman: ['salesman.Salesman/poster', none],
  goodsCollection: ['user.dealer.Goods/getQrcode', none],
  free_id: [
    'free.Free/getFreePoster',
    ({ pId, freeId, cardId }) => ({ goods_id: pId, free_id: freeId, card_id: cardId }),
  ],
  cardBagOrder: ['card.card/orderPoster', none],
  clock: ['clock.Clock/newClockImg', none],
}

/**
 * Names that are not sent. They are deleted only after the table's functions have read them: for
 * luck, { pId: 2, period_id: 8 } becomes luck_id 2 and period_id 8.
 */
const OWN_KEYS = ['pId', 'activitysId', 'postertype', 'requesttype']

/** Built afresh each time, so that a second poster asks for the same thing as the first. */
export const posterRequest = (type: PosterType, data: PosterData) => {
  const [route, keys] = ROUTES[type]
  // The spread makes a new object, so the deletions below leave the caller's data whole. The
  // table's keys come last and win over equal names in the data.
  const params: PosterData = { ...data, ...keys(data) }
  for (const key of OWN_KEYS) delete params[key]
  return { route, params: { ...params, diyPoster: 1 } }
}

export const fetchPoster = async (type: PosterType, data: PosterData) => {
  const { route, params } = posterRequest(type, data)
  return (await app._postP<Drawing | string>(route, params)).data
}

const toText = (item: DrawingItem, x: number, y: number): PosterText => {
  // These are taken out because the drawer gets them as w, clamp and a text that is a string. What
  // stays in style still holds the raw x, y and sizes, so it must be spread before the computed
  // ones.
  const { width, maxWidth, maxLine, text, ...style } = item
  const fontSize = toNumber(item.fontSize) || 28
  // Without a line height of its own, a text of font size 20 gets 28.
  const lineHeight = toNumber(item.lineHeight) || fontSize * 1.4
  const lines = toNumber(maxLine)
  const w = toNumber(maxWidth) || toNumber(width)
  const input = {
    ...style,
    text: String(text ?? ''),
    x,
    y,
    w,
    fontSize,
    lineHeight,
    baseline: 'top' as const,
  }
  // The drawer puts the first wrapped line one line height below.
  if (lines > 1) return { ...input, y: y - lineHeight, multiple: true, clamp: lines }
  // A single line is cut only if the item has both maxLine and maxWidth; width alone sets w but no
  // clamp.
  return lines && maxWidth ? { ...input, clamp: 1 } : input
}

/** The back end's groups, laid out on one sheet. */
export const toPosterInput = ({ width, height, children }: Drawing): PosterInput => {
  // Pictures and texts go into separate lists, so the order between a picture and a text is not
  // kept, only that within each list.
  const input: PosterInput = { width: toNumber(width), height: toNumber(height), pics: [], texts: [] }
  for (const group of listOf(children)) {
    for (const item of listOf(group.children)) {
      const [x, y] = [toNumber(group.x) + toNumber(item.x), toNumber(group.y) + toNumber(item.y)]
      if (item.type === 'text') input.texts.push(toText(item, x, y))
      // Items that are neither text nor image, such as a line, are left out.
      if (item.type !== 'image') continue
      const size = { w: toNumber(item.width), h: toNumber(item.height) }
      // Spreading false or undefined adds nothing, so only circular pictures get an r.
      const corners = item.isCircular && { r: toNumber(item.radius) }
      input.pics.push({ src: item.url ?? '', x, y, ...size, ...corners })
    }
  }
  return input
}

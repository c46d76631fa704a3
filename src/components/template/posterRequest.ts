import { app } from '@/common/app'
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

interface DrawingItem {
  type: string
  x?: number
  y?: number
  width?: number
  height?: number
  url?: string
  isCircular?: boolean
  radius?: number
  maxWidth?: number
  maxLine?: number
  lineHeight?: number
  text?: string
  [style: string]: unknown
}

/** How the back end wants a poster drawn. */
export interface Drawing {
  width: number
  height: number
  children: { x?: number; y?: number; children: DrawingItem[] }[]
  /** The link that the poster leads to. */
  a_url?: string
}

type Keys = (data: PosterData) => PosterData

const none: Keys = () => ({})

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

const OWN_KEYS = ['pId', 'activitysId', 'postertype', 'requesttype']

/** Built afresh each time, so that a second poster asks for the same thing as the first. */
export const posterRequest = (type: PosterType, data: PosterData) => {
  const [route, keys] = ROUTES[type]
  const params: PosterData = { ...data, ...keys(data) }
  for (const key of OWN_KEYS) delete params[key]
  return { route, params: { ...params, diyPoster: 1 } }
}

export const fetchPoster = async (type: PosterType, data: PosterData) => {
  const { route, params } = posterRequest(type, data)
  return (await app._postP<Drawing | string>(route, params)).data
}

const toText = ({ x = 0, y = 0, width, maxWidth, maxLine = 1, text = '', ...style }: DrawingItem) => {
  const isWrapped = maxLine > 1
  const lineHeight = style.lineHeight || Number(style.fontSize ?? 28) * 1.4
  const input: PosterText = { ...style, text, x, y, w: maxWidth ?? width, lineHeight, baseline: 'top' }
  // The drawer puts the first wrapped line one line height below.
  return isWrapped ? { ...input, y: y - lineHeight, multiple: true, clamp: maxLine } : input
}

/** The back end's groups, laid out on one sheet. */
export const toPosterInput = ({ width, height, children }: Drawing): PosterInput => {
  const items = children.flatMap((group) =>
    group.children.map((item) => ({
      ...item,
      x: (item.x ?? 0) + (group.x ?? 0),
      y: (item.y ?? 0) + (group.y ?? 0),
    })),
  )
  const pics = items
    .filter(({ type }) => type === 'image')
    .map(({ x, y, width: w = 0, height: h = 0, url = '', isCircular, radius }) => ({
      ...{ x, y, w, h, src: url },
      ...(isCircular && { r: radius }),
    }))
  return { width, height, pics, texts: items.filter(({ type }) => type === 'text').map(toText) }
}

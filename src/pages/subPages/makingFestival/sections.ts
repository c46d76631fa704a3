import { shopDateFormat } from '@/common/dates'
import type { ImageRecord, Numeric, ServerLink } from '@/common/records'
import { chunk } from '@/common/util'
import { firstImage, listOf } from '@/common/values'
import type { Period, Section, SectionGoods } from './api'

/** Goods in a section, ready to be drawn. */
export interface GoodsEntry {
  _id: Numeric
  _source: SectionGoods
  /** The period that it belongs to. */
  targetNavId: string
  imgUrl: string
  label: string
  title: string
  priceStr: Numeric
  priceDelStr: Numeric
}

export interface PeriodTab {
  _id: string
  /** The day. */
  title: string
  /** How it stands. */
  text: string
}

export interface GoodsSection {
  bgImgUrl: string
  goodsStyle: 'card' | 'row'
  navListData: PeriodTab[]
  /** Pages, none with goods of two periods. */
  listData: GoodsEntry[][]
}

interface Kind {
  label: string
  picture: (goods: SectionGoods) => string | undefined
  prices: (goods: SectionGoods) => [now?: Numeric, before?: Numeric]
  /** Texts of a period's states, from 1 on. */
  states?: string[]
}

const KINDS: Record<string, Kind> = {
  sellerspecial: {
    label: '热卖',
    picture: ({ goods_image }) => goods_image,
    prices: ({ goods_price, line_price }) => [goods_price, line_price],
  },
  seckill: {
    label: '秒杀',
    picture: ({ file }) => file,
    prices: ({ price, old_price }) => [price, old_price],
    states: ['未开始', '进行中', '已结束'],
  },
  makegroup: {
    label: '',
    picture: ({ image }) => firstImage(image),
    prices: ({ groups_price, original_price }) => [groups_price, original_price],
    states: ['进行中', '已暂停', '已结束', '未开始'],
  },
  bargaining: {
    label: '砍价',
    picture: ({ image }) => firstImage(image),
    prices: ({ bargain_price, goods_price }) => [bargain_price, goods_price],
    states: ['未开始', '进行中', '已暂停', '已结束'],
  },
}

const PAGE = 4

const entryOf = ({ label, picture, prices }: Kind, goods: SectionGoods, targetNavId = ''): GoodsEntry => {
  const [priceStr = '', priceDelStr = ''] = prices(goods)
  return {
    _id: goods.goods_id,
    _source: goods,
    targetNavId,
    label,
    title: goods.goods_name ?? '',
    imgUrl: picture(goods) ?? '',
    priceStr,
    priceDelStr,
  }
}

/** Nothing for a section that holds no goods. */
export const goodsSection = ({ key = '', data = [], shopdata }: Section): GoodsSection | undefined => {
  const kind = KINDS[key]
  if (!kind) return undefined
  const look = { bgImgUrl: firstImage(shopdata?.[0]?.thumb), goodsStyle: 'card' as const }
  if (!kind.states) {
    const entries = (data as SectionGoods[]).map((goods) => entryOf(kind, goods))
    return { ...look, navListData: [], listData: chunk(entries, PAGE) }
  }
  const { states } = kind
  const periods = (data as Period[]).map(({ start_time, status, goods }, place) => {
    const _id = `nav_${place}`
    return {
      tab: {
        _id,
        title: shopDateFormat(start_time, { format: 'MM月DD日' }),
        text: states[Number(status) - 1] ?? '',
      },
      entries: listOf(goods).map((one) => entryOf(kind, one, _id)),
    }
  })
  const isRow = key === 'makegroup'
  return {
    ...look,
    goodsStyle: isRow ? 'row' : 'card',
    navListData: periods.map(({ tab }) => tab),
    listData: periods.flatMap(({ entries }) => chunk(entries, isRow ? entries.length || 1 : PAGE)),
  }
}

export const advertOf = ({ key, data }: Section) => {
  if (key !== 'advertisement') return undefined
  const [advert] = listOf(data) as { thumb?: ImageRecord; link?: ServerLink | string }[]
  return { imgUrl: firstImage(advert?.thumb), link: advert?.link }
}

export interface Place {
  id: string
  /** Pixels from the top of the screen. */
  top: number
}

/** The section at this line; one that lies a part of a pixel below it has reached it. */
export const sectionAt = (places: Place[], line: number) => {
  const sorted = [...places].sort((one, other) => one.top - other.top)
  const next = sorted.findIndex(({ top }) => top > line + 1)
  return sorted.at(next < 0 ? -1 : Math.max(0, next - 1))?.id
}

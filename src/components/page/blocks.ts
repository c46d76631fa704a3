/*
 * Turns an item of a layout into the blocks a page renders, each with a component, its inputs and
 * a key. blocksOf deals first with the kinds that have rules of their own and takes the rest from
 * the table BLOCKS. An entry there names its inputs, and INPUTS says how each is read from the
 * item. Values pass through `given` on the way, so that a component sees undefined instead of an
 * empty value.
 */
import type { Component } from 'vue'
import { isMissing, isSame } from '@/common/values'
import Groups from '../template/Groups.vue'
import AudioBlock from './pageComponents/Audio.vue'
import CouponV2List from './pageComponents/CouponV2List.vue'
import DiyAdvert from './pageComponents/DiyAdvert.vue'
import DiyBargain from './pageComponents/DiyBargain.vue'
import DiyBlank from './pageComponents/DiyBlank.vue'
import DiyBonus from './pageComponents/DiyBonus.vue'
import DiyCoupon from './pageComponents/DiyCoupon.vue'
import DiyGroup from './pageComponents/DiyGroup.vue'
import DiyHots from './pageComponents/DiyHots.vue'
import DiyImages from './pageComponents/DiyImages.vue'
import DiyLine from './pageComponents/DiyLine.vue'
import DiyLive from './pageComponents/DiyLive.vue'
import DiyLogin from './pageComponents/DiyLogin.vue'
import DiyLottery from './pageComponents/DiyLottery.vue'
import DiyMagicSquare from './pageComponents/DiyMagicSquare.vue'
import DiyNavBtns from './pageComponents/DiyNavBtns.vue'
import DiyNotice from './pageComponents/DiyNotice.vue'
import DiyRichText from './pageComponents/DiyRichText.vue'
import DiySearch from './pageComponents/DiySearch.vue'
import DiySeckillNew from './pageComponents/DiySeckillNew.vue'
import DiySwiper from './pageComponents/DiySwiper.vue'
import DiyTitle from './pageComponents/DiyTitle.vue'
import FloatBtn from './pageComponents/FloatBtn.vue'
import GoodsListV2 from './pageComponents/GoodsListV2.vue'
import NavList from './pageComponents/NavList.vue'
import VideoBlock from './pageComponents/Video.vue'
import type { Advert, LayoutItem } from './layout'

/** What a block is handed of its item. */
const INPUTS = {
  // The only input that doesn't come from the item itself: its place in the layout.
  itemIndex: (_: LayoutItem, index: number) => index,
  itemStyle: (item: LayoutItem) => item.style,
  params: (item: LayoutItem) => item.params,
  itemData: (item: LayoutItem) => item.data,
  itemId: (item: LayoutItem) => item.id,
  // Device time in milliseconds from just before the layout was requested; fetchLayout writes it
  // on the item.
  askedAt: (item: LayoutItem) => item.askedAt,
  peridosData: (item: LayoutItem) => item.peridosData,
  liveData: (item: LayoutItem) => item.liveData,
  backLiveData: (item: LayoutItem) => item.backLiveData,
}

type Input = keyof typeof INPUTS

/** The back end writes an empty list for an empty record too: the block then takes its default. */
const given = (value: unknown) =>
  isMissing(value) || (Array.isArray(value) && !value.length) ? undefined : value

/**
 * Names and strings are matched by position: STYLE is `itemStyle` because both stand second. A
 * swap would still compile, as all of them have the type Input, and would hand blocks the wrong
 * values.
 */
const [INDEX, STYLE, PARAMS, DATA, ID]: Input[] = ['itemIndex', 'itemStyle', 'params', 'itemData', 'itemId']

/**
 * The order of the inputs has no effect, since blocksOf passes them on by name.
 */
type Entry = [component: Component, ...inputs: Input[]]

/**
 * `satisfies` checks the entries but keeps the literal keys, from which BlockKind is made; a plain
 * Record annotation would widen them to string.
 */
const BLOCKS = {
  graphicnotice: [DiyNotice, INDEX, STYLE, PARAMS],
  graphicfind: [DiySearch, INDEX, STYLE, PARAMS],
  graphicueditor: [DiyRichText, INDEX, STYLE, PARAMS],
  graphicsubline: [DiyLine, INDEX, STYLE],
  graphicnone: [DiyBlank, INDEX, STYLE],
  graphicswiper: [DiySwiper, INDEX, STYLE, PARAMS, DATA, ID],
  graphicimgs: [DiyImages, INDEX, STYLE, DATA],
  graphicmagicsquare: [DiyMagicSquare, INDEX, STYLE, DATA],
  graphicnavlist: [NavList, INDEX, STYLE, DATA],
  graphicbtns: [DiyNavBtns, INDEX, STYLE, PARAMS, DATA],
  goodscol: [GoodsListV2, STYLE, PARAMS, DATA],
  graphicaudio: [AudioBlock, INDEX, STYLE, PARAMS, ID],
  graphicvideo: [VideoBlock, INDEX, STYLE, PARAMS, ID],
  graphictitle: [DiyTitle, INDEX, STYLE, PARAMS],
  marketcoupon: [DiyCoupon, INDEX, STYLE, PARAMS, DATA, 'askedAt'],
  newmarketspike: [DiySeckillNew, INDEX, STYLE, PARAMS, DATA],
  marketgroup: [DiyGroup, INDEX, STYLE, PARAMS, DATA],
  marketlottery: [DiyLottery, INDEX, STYLE, PARAMS, DATA, 'peridosData'],
  marketbargain: [DiyBargain, INDEX, STYLE, PARAMS, DATA],
  graphichotspots: [DiyHots, INDEX, PARAMS, DATA],
  graphicfloatbtn: [FloatBtn, INDEX, STYLE, PARAMS, DATA],
  marketenvelope: [DiyBonus, PARAMS, DATA],
  graphicgroup: [Groups, STYLE],
  livelist: [DiyLive, 'liveData', 'backLiveData'],
} satisfies Record<string, Entry>

/** What operators can place in a page. The back end may name others, of which nothing shows. */
export type BlockKind = keyof typeof BLOCKS | 'otheradvert' | 'graphiccenter'

export interface Block {
  key: string
  component: Component
  inputs: Record<string, unknown>
  /** Takes no room in the page, so that it may not be skipped while it is out of sight. */
  floats: boolean
}

/**
 * Returns a list of one, so that blocksOf can return it as it is or flatten several.
 */
const toBlock = (
  item: LayoutItem,
  index: number,
  component: Component,
  inputs: Record<string, unknown>,
  part = '',
): Block[] => {
  const floats = ['graphicfloatbtn', 'otheradvert'].includes(item.key)
  // Item 2 with id 7 gets `2.graphictitle.7.`, with an empty last part. The index keeps two items
  // of the same kind apart even when they have no id.
  return [{ key: [index, item.key, item.id, part].join('.'), component, inputs, floats }]
}

/**
 * Picks six members, so that nothing else in `logindata` reaches the component. Without
 * `logindata` all six are undefined.
 */
const userCardInputs = ({ logindata = {} }: LayoutItem) => {
  const { login, photourl, name, vipopen, card_title, account } = logindata
  return { login, photourl, name, vipopen, card_title, account }
}

/** The blocks of one item: none for an unknown kind, several for opening adverts. */
export const blocksOf = (item: LayoutItem, index: number): Block[] => {
  if (item.key === 'otheradvert') {
    return ((item.manydata ?? []) as Advert[]).flatMap((advert, place) => {
      // Here itemIndex is the advert's place among the adverts, not the item's place in the page,
      // which only goes into the key.
      const inputs = { itemIndex: place, params: advert.params, itemData: advert.data }
      // Adverts of one item share its index, kind and id, so their own id has to tell their keys
      // apart.
      return toBlock(item, index, DiyAdvert, inputs, String(advert.id))
    })
  }
  if (item.key === 'graphiccenter') {
    // The user card is the one kind that is left out by its own switch here.
    return isSame(item.params?.isshow, 1) ? toBlock(item, index, DiyLogin, userCardInputs(item)) : []
  }
  // Looks at own keys only: `constructor` would otherwise be found on the prototype. It must also
  // stand before the table is read, as an unknown kind has no entry to take apart.
  if (!Object.hasOwn(BLOCKS, item.key)) return []
  // Coupons with a pattern use another component, which gets neither index nor style. Without a
  // pattern they go on to the entry in the table.
  if (item.key === 'marketcoupon' && item.params?.pattern) {
    const { params, data, askedAt } = item
    return toBlock(item, index, CouponV2List, { params, itemData: given(data), askedAt })
  }
  const [component, ...names]: Entry = BLOCKS[item.key as keyof typeof BLOCKS]
  // Names become props: for `graphicsubline` the result is { itemIndex, itemStyle }. An itemData
  // of [] turns into undefined, so the component's default applies.
  const inputs: Record<string, unknown> = Object.fromEntries(
    names.map((input) => [input, given(INPUTS[input](item, index))]),
  )
  // Derived from a parameter rather than read from the item, so the table can't name it.
  if (item.key === 'graphicfloatbtn') inputs.visibleAlways = isSame(item.params?.pattern, 2)
  return toBlock(item, index, component, inputs)
}

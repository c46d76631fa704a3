import type { Numeric } from '@/common/records'
import { firstImage, isSame, toNumber } from '@/common/values'
import type { Blessing, BlessingSetting } from './api'

/** A card as it is drawn. */
export interface Card {
  fontIndex: Numeric
  imgUrl: string
  /** The word on it. */
  text: string
  textColor?: string
  /** How many the person holds. */
  num: number
  shareDesc: string
}

export const cardsOf = ({ font = [], setting = {} }: Blessing): Card[] =>
  font.map(({ font_index, name = '', description = '', num, colours_img, gray_img }) => {
    const isHeld = toNumber(num) > 0
    return {
      fontIndex: font_index,
      text: name,
      num: toNumber(num),
      shareDesc: description,
      imgUrl: firstImage(isHeld ? colours_img : gray_img),
      textColor: isHeld ? setting.font_color : setting.font_color_no,
    }
  })

/** Whoever completes his set now wins nothing. */
export const isPrizeGone = ({ prize: [{ prize_num, prize_get_num } = {}] = [] }: Blessing) =>
  toNumber(prize_num) > 0 && toNumber(prize_get_num) >= toNumber(prize_num)

export const isGiving = ({ setting }: Blessing) => isSame(setting?.is_give, 1)

export const mustFollow = ({ is_subscribe, have_in_wechat }: Blessing) =>
  isSame(is_subscribe, 1) && isSame(have_in_wechat, 2)

/** The operator's words for a card that goes to a friend. */
export const giftWords = (
  { share_title, share_description = '' }: BlessingSetting = {},
  card?: Pick<Card, 'text' | 'shareDesc'>,
) => {
  const fill = (words: string) =>
    words
      .replaceAll('{$font_name}', () => card?.text ?? '')
      .replaceAll('{$font_description}', () => card?.shareDesc ?? '')
  return { title: fill(share_title || '集福'), desc: fill(share_description) }
}

import type { Numeric } from '@/common/records'
import { choicesOf, firstImage, isMissing, isSame, isZero, toNumber } from '@/common/values'
import type { Spot, SpotFile, SpotPicture, SpotSetting, SpotVideo } from './api'

/** What is written about a scenic spot, wherever it shows. */

const pathOf = (picture: SpotPicture | undefined) => picture?.file_path || firstImage(picture?.file)

export const picturesOf = (pictures: SpotPicture[] | undefined) =>
  (pictures ?? []).map(pathOf).filter(Boolean)

export const firstPicture = (pictures: SpotPicture[] | undefined) => picturesOf(pictures)[0] ?? ''

/** The wide one that the operator has chosen, or any. */
export const mainPicture = ({ zhu_image: chosen, image }: Spot) =>
  firstPicture(chosen?.length ? chosen : image)

export const gradeOf = ({ star_level: stars }: Pick<Spot, 'star_level'>) =>
  toNumber(stars) > 1 ? `${stars}A` : 'A'

/** Who runs it, in the operator's words. */
export const runnerOf = (spot: Pick<Spot, 'type'>, { zhiying_text, jiameng_text }: SpotSetting) =>
  (isSame(spot.type, 1) && zhiying_text) || (isZero(spot, 'type') && jiameng_text) || ''

export const badgeOf = (spot: Spot, setting: SpotSetting) => runnerOf(spot, setting) || gradeOf(spot)

/** "AAAAA". */
export const lettersOf = ({ star_level: stars }: Pick<Spot, 'star_level'>) =>
  'A'.repeat(Math.min(5, Math.max(0, Math.floor(toNumber(stars)))))

export const tagsOf = ({ tag }: Pick<Spot, 'tag'>): string[] => (choicesOf(tag) ?? []).map(String)

/** Metres become kilometres; what is no number is a text already. */
export const wayText = (distance: Numeric | undefined) => {
  if (isMissing(distance)) return ''
  const metres = Number(distance)
  return Number.isNaN(metres) ? String(distance) : `${Number((metres / 1000).toFixed(2))}km`
}

/** Of a film; it comes alone or as a list. */
export const fileOf = ({ file }: SpotVideo): SpotFile => (Array.isArray(file) ? file[0] : file) ?? {}

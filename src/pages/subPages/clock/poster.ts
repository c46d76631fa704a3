import type { Numeric } from '@/common/records'
import { firstImage, isSame } from '@/common/values'
import type { LibraryPicture, OwnPicture, PosterInfo, Sentence } from './api'

/** What somebody has chosen for his poster. */
export interface PosterChoice {
  /** From the library; empty for none. */
  sentenceId: Numeric
  customSentenceText: string
  /** From the library, also while another category shows. */
  picture: LibraryPicture | null
  uploadRes: OwnPicture | null
  color: string
}

/** After the library has grown: its first sentence is the choice, unless one is chosen or the user has written one. */
export const keepSentence = (sentences: Sentence[], { sentenceId, customSentenceText }: PosterChoice) => {
  if (sentences.some(({ id }) => isSame(id, sentenceId))) return sentenceId
  return customSentenceText && !sentenceId ? '' : (sentences[0]?.id ?? '')
}

export const sentenceOf = (choice: PosterChoice, sentences: Sentence[], info: PosterInfo) =>
  sentences.find(({ id }) => isSame(id, choice.sentenceId))?.clock_text ??
  (choice.customSentenceText || info.clock_text || '')

export const backgroundOf = ({ picture, uploadRes }: PosterChoice, info: PosterInfo) =>
  firstImage(picture?.clock_img) || uploadRes?.file_path || info.img || ''

/** What the back end makes the poster from. */
export const posterParams = (
  clock_id: string,
  choice: PosterChoice,
  sentences: Sentence[],
  info: PosterInfo,
) => ({
  clock_id,
  file_id: choice.picture?.file_id || choice.uploadRes?.file_id || info.file_id,
  clock_text: sentenceOf(choice, sentences, info),
  color: choice.color,
})

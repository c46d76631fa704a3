import type { Numeric } from '@/common/records'
import { firstImage, isSame } from '@/common/values'
import type { LibraryPicture, OwnPicture, PosterInfo, Sentence } from './api'

/** What somebody has chosen for his poster. */
export interface PosterChoice {
  /** From the library; empty for none. */
  sentenceId: Numeric
  customSentenceText: string
  picId: Numeric
  uploadRes: OwnPicture | null
  color: string
}

export interface Library {
  sentences: Sentence[]
  /** Of the category that shows now. */
  pictures: LibraryPicture[]
}

/** After the library has grown: its first sentence is the choice, unless one is chosen or the user has written one. */
export const keepSentence = (sentences: Sentence[], { sentenceId, customSentenceText }: PosterChoice) => {
  if (sentences.some(({ id }) => isSame(id, sentenceId))) return sentenceId
  return customSentenceText && !sentenceId ? '' : (sentences[0]?.id ?? '')
}

export const sentenceOf = (choice: PosterChoice, { sentences }: Library, info: PosterInfo) =>
  sentences.find(({ id }) => isSame(id, choice.sentenceId))?.clock_text ??
  (choice.customSentenceText || info.clock_text || '')

export const backgroundOf = ({ picId, uploadRes }: PosterChoice, { pictures }: Library, info: PosterInfo) => {
  const chosen = pictures.find(({ file_id }) => isSame(file_id, picId))
  return firstImage(chosen?.clock_img) || uploadRes?.file_path || info.img || ''
}

/** What the back end makes the poster from. */
export const posterParams = (clock_id: string, choice: PosterChoice, library: Library, info: PosterInfo) => ({
  clock_id,
  file_id: choice.picId || choice.uploadRes?.file_id || info.file_id,
  clock_text: sentenceOf(choice, library, info),
  color: choice.color,
})

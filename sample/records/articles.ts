import { themeMemory } from '../theme.ts'

/** Something that the operator has written: an answer for the help pages, a story. */
export interface Article {
  id: number
  title: string
  /** HTML. */
  content: string
  cover_image: { file_path: string }[]
  author?: string
  cover?: string
  videoUrl?: string
  update_time?: string
}

/** Everything that can be opened by its id; themes add theirs, each with ids of its own. */
export const articles = themeMemory(() => [] as Article[])

import type { PageLink } from '../../src/config/pageTable.ts'

/** A way into a part of the app, as the operator places it. */
export interface Shortcut {
  /** Where it stands on the home page: from 10 on shops, 20 travel, 30 campaigns, 40 everything else. */
  sort?: number
  title: string
  /** One emoji. */
  motif: string
  /** Hue of the picture, 0 to 360. */
  tone?: number
  route: PageLink
}

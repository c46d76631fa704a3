import { travelNotes } from '../records/travelNotes.ts'
import { pageOf, type Theme } from '../theme.ts'

/** Travel notes that people write for each other. */
export default {
  routes: {
    'article/list': ({ shop, params }) => {
      const { attraction_id: spot, list_rows: listRow } = params
      const rows = travelNotes(shop).filter((note) => !spot || String(note.attraction_id) === spot)
      return pageOf(rows, { ...params, listRow })
    },
  },
} satisfies Theme

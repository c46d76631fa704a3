import type { PageOf } from './records'
import { toNumber } from './values'

/**
 * For a `PagedList` whose route always gives pages of the same size. When the list is read again, all pages that
 * stand there are asked for at once and go in as a single one, so that people keep their place.
 *
 *     this.list.open(samePages((page) => fetchRecords({ page })))
 */
export const samePages =
  <Sheet extends PageOf<unknown>>(fetchPage: (page: number) => Promise<Sheet | null>) =>
  async (page: number, rows?: number): Promise<Sheet | null> => {
    const sheet = await fetchPage(page)
    if (!rows || !sheet) return sheet
    const last = toNumber(sheet.last_page)
    const count = Math.min(Math.ceil(rows / sheet.data.length), last)
    const further = await Promise.all(Array.from({ length: count - 1 }, (_, index) => fetchPage(index + 2)))
    const data = [sheet, ...further].flatMap((one) => one?.data ?? [])
    // For a page of another size the list only wants to know whether more follow.
    return { ...sheet, data, last_page: last > count ? 2 : 1 }
  }

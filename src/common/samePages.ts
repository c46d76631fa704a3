import type { PageOf } from './records'
import { toNumber } from './values'

/**
 * For routes that know no other page size: a list that is read again asks for each of its pages once more, so that
 * people keep their place in it.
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
    // As a single long page, which others follow or not.
    return { ...sheet, data, last_page: last > count ? 2 : 1 }
  }

/** The list page decodes the word; only what would end it, or read as a route of the back end, is escaped. */
export const escapeWord = (word: string) => word.replace(/[%&#/]/g, encodeURIComponent)

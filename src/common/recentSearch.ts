import { storage } from '@/platform/storage'

/** The newest first. */
const KEY = 'recentSearch'

export const recentWords = () => {
  const words = storage.get<string[]>(KEY)
  return Array.isArray(words) ? words : []
}

export const rememberWord = (word: string) =>
  storage.set(KEY, [word, ...recentWords().filter((one) => one !== word)])

export const forgetWords = () => storage.remove(KEY)

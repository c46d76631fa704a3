import { expect, test } from 'vitest'
import { parseRoute } from '@/platform/routes'
import { escapeWord } from './words'

test.each(['A&B 50%', '%41', '桂花拿铁 1/2 糖', 'api/goods?id=1#top', 'a=b&key=c'])(
  'the word "%s" reaches the list whole',
  (word) => {
    const key = escapeWord(word)
    expect(decodeURIComponent(parseRoute(`list?key=${key}`).options.key)).toBe(word)
    expect(key).not.toContain('api/')
  },
)

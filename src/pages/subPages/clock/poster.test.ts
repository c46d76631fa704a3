/*
 * Checks what ends up on a poster when library choices, the user's own picture and words, and the
 * day's defaults compete.
 */
import { expect, test } from 'vitest'
import { backgroundOf, keepSentence, posterParams, type PosterChoice } from './poster'

const sentences = [
  { id: 1, clock_text: 'first' },
  { id: 2, clock_text: 'second' },
]
const picture = { file_id: 11, clock_img: [{ file_path: 'eleven.jpg' }] }
const info = { img: 'today.jpg', file_id: 7, clock_text: 'of the day' }
const own = { file_id: 99, file_path: 'own.jpg' }
/**
 * A choice with nothing chosen; the cases below override single members of it.
 */
const none: PosterChoice = {
  sentenceId: '',
  customSentenceText: '',
  picture: null,
  uploadRes: null,
  color: '#FFFFFF',
}

// A chosen id comes back just as it was given, so '2' stays a string although the library has the
// number 2. The empty string means that the user's own words stand.
test.each([
  ['none yet: the first', {}, 1],
  ['one that is still there', { sentenceId: '2' }, '2'],
  ['one that has gone', { sentenceId: 5 }, 1],
  ['a sentence of their own', { customSentenceText: 'mine' }, ''],
  ['a library sentence after one of their own', { customSentenceText: 'mine', sentenceId: 2 }, 2],
])('when the library grows, people have chosen %s', (_what, choice, expected) => {
  expect(keepSentence(sentences, { ...none, ...choice })).toBe(expected)
})

// Expected are background, file id and words, in this order. In the last case the upload is still
// set, yet the library picture wins for both link and id.
test.each([
  ['nothing', {}, ['today.jpg', 7, 'of the day']],
  ['their own picture and words', { uploadRes: own, customSentenceText: 'mine' }, ['own.jpg', 99, 'mine']],
  ['a library picture after it', { uploadRes: own, picture, sentenceId: 2 }, ['eleven.jpg', 11, 'second']],
])('the poster of whoever has chosen %s', (_what, given, expected) => {
  const choice = { ...none, ...given }
  const { file_id, clock_text } = posterParams('3', choice, sentences, info)
  expect([backgroundOf(choice, info), file_id, clock_text]).toEqual(expected)
})

import { expect, test } from 'vitest'
import { idQuestion } from './idRules'

test.each([
  ['3301061990', true],
  ['33010619900101001', true],
  ['12345678', true],
  ['33010619900101000X', false],
  ['330106199503120022', false],
  // One digit is another, or two have changed places.
  ['330106199503120023', true],
  ['330106199503210022', true],
  ['330106900101001', false],
  ['3301**********001X', false],
  ['E12345678', false],
  ['', false],
])('whoever sends the ID number "%s" is asked: %s', (id, isAsked) => {
  expect(Boolean(idQuestion(id))).toBe(isAsked)
  expect(idQuestion(id, id)).toBe(undefined)
})

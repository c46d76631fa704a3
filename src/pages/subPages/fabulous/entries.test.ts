import { expect, test, vi } from 'vitest'
import { app } from '@/common/app'
import type { Entry } from './api'
import { entries } from './entries'

const joined = (nickName: string): Entry => ({ user_data: { nickName } })

/** The entries by user; a missing one gets no answer. */
const open = async (known: Record<string, Entry>, referee_id: string, viewer: string) => {
  vi.spyOn(app, '_postP').mockImplementation((_route, params) => {
    const data = known[String(params?.referee_id)]
    return (data ? Promise.resolve({ code: 1, data }) : Promise.reject()) as never
  })
  const shown = Object.assign(entries(), { referee_id, viewer })
  await shown.refresh()
  return shown
}

test.each([
  ['a friend, who has joined, to a stranger', { 1: joined('友'), 2: {} }, '友', 'join'],
  ['a friend to another entrant', { 1: joined('友'), 2: joined('我') }, '友', 'look'],
  ['the own entry in place of one that does not exist', { 1: {}, 2: joined('我') }, '我', 'share'],
  ['nothing in place of one that did not come', { 2: joined('我') }, undefined, 'look'],
  ['nothing to strangers of a stranger', { 1: {}, 2: {} }, undefined, 'join'],
])('the page shows %s', async (_, known, name, companion) => {
  const shown = await open(known, '1', '2')
  expect([shown.main?.user_data?.nickName, shown.companion]).toEqual([name, companion])
})

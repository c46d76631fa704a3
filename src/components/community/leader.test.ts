import { beforeEach, expect, test, vi } from 'vitest'
import { enterUser, logOut } from '@/common/login'
import { OpenPage } from '@/platform/pages'
import { bindWaitingLeader, followLeader } from './leader'

let code = -1
const bound = vi.fn()

beforeEach(() => {
  logOut()
  bound.mockClear()
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (address.includes('bindReg')) bound(new URLSearchParams(String(options?.body)).get('reg_id'))
    return new Response(JSON.stringify({ code, msg: '团长不存在', data: null }))
  })
})

const comeBy = async (leader: number) => {
  const page = new OpenPage(`pages/subPages/cgp/index/index?reg_id=${leader}`)
  followLeader(page)
  await vi.waitFor(() => expect(bound).toHaveBeenCalledWith(String(leader)))
  await new Promise((resolve) => setTimeout(resolve))
  bound.mockClear()
  return page
}

const logIn = async (user_id: number) => {
  enterUser(`token of ${user_id}`, { user_id })
  await bindWaitingLeader()
  return bound.mock.calls.flat()
}

test('the leader whose poster a visitor opened last is bound at his login, and never again', async () => {
  code = -1
  await comeBy(6)
  const page = await comeBy(7)
  expect(page.url).toBe('pages/subPages/cgp/index/index')
  code = 1
  expect(await logIn(25)).toEqual(['7'])
  expect(await logIn(25)).toEqual(['7'])
})

test.each([
  ['a leader who does not exist', '', 0],
  ['whom somebody else has come by', 'run out', -1],
])('nobody is bound to %s', async (_, token, answer) => {
  if (token) enterUser(token, { user_id: 25 })
  code = answer
  await comeBy(7)
  code = 1
  expect(await logIn(26)).toEqual([])
})

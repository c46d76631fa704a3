import { afterEach, expect, test, vi } from 'vitest'
import { layers } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { checkArea, forgetPickedArea, isElsewhere, locateArea, pickArea } from './area'
import { setSiteInfo, site } from './site'

const POINT = { lat: 30, lng: 120 }
const HANGZHOU = { aid: 1, areaname: '杭州' }
const NINGBO = { aid: 2, areaname: '宁波' }

afterEach(() => {
  forgetPickedArea()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('the area of the phone counts for later requests, until the person picks one', async () => {
  const lookups: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('getAid')) lookups.push(address)
    return new Response(JSON.stringify({ code: 1, data: HANGZHOU }))
  })
  expect([await locateArea(POINT), site.info.aid]).toEqual([HANGZHOU, 1])

  const onItsWay = locateArea(POINT)
  pickArea(NINGBO)
  expect([await onItsWay, await locateArea(POINT)]).toEqual([NINGBO, NINGBO])
  expect([storage.get('aid'), site.info.aid, lookups.length]).toEqual([NINGBO, 2, 2])
  expect(isElsewhere()).toBe(true)
  pickArea({ ...HANGZHOU, aid: '1' })
  expect(isElsewhere()).toBe(false)
})

test.each([null, [], 'abc', { areaname: '宁波' }])(
  'the answer %j leaves people where they are',
  async (data) => {
    vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 1, data })))
    pickArea(HANGZHOU)
    forgetPickedArea()
    expect([await locateArea(POINT), site.info.aid]).toEqual([HANGZHOU, 1])
  },
)

test('the answer for an older position comes late and changes nothing', async () => {
  const answers: ((area: object) => void)[] = []
  vi.stubGlobal(
    'fetch',
    () =>
      new Promise((resolve) =>
        answers.push((data) => resolve(new Response(JSON.stringify({ code: 1, data })))),
      ),
  )
  const lookups = [locateArea(POINT), locateArea({ lat: 29, lng: 121 })]
  answers[1](NINGBO)
  await lookups[1]
  answers[0](HANGZHOU)
  expect([await lookups[0], site.info.aid]).toEqual([NINGBO, 2])
})

test('an area that a first start has found brings its own menu, colours, shared words and settings', async () => {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(/[\w.]+\/\w+/.exec(address)![0])
    return new Response(JSON.stringify({ code: 1, data: HANGZHOU }))
  })
  storage.remove('aid')
  setSiteInfo()
  await locateArea(POINT)
  const own = ['Diy/getNavigationMenu', 'Diy/getThemeInfo', 'index/getShareSetting', 'setting/index']
  expect(asked.slice(1).map((route) => route.replace(/^\w+\./, ''))).toEqual(own)
})

test('whoever picks a city is there after five seconds, though its settings never come', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const arrive = vi.fn()
  pickArea({ aid: 77 }).then(arrive)
  await vi.advanceTimersByTimeAsync(4999)
  expect(arrive).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(arrive).toHaveBeenCalled()
  vi.useRealTimers()
})

const DAY = 24 * 60 * 60 * 1000

test.each([
  ['an automatic switch is noted', { status: '1' }, { agent_auto_switch: '1' }, 0, true],
  ['once a day', { status: 1 }, { agent_auto_switch: 1 }, DAY - 1, false],
  ['again the next day', { status: 1 }, { agent_auto_switch: 1 }, DAY, true],
  ['not without the switch', { status: 1 }, {}, 0, false],
  ['not in the same area', { status: 3 }, { agent_auto_switch: 1 }, 0, false],
  ['not without an answer', null, { agent_auto_switch: 1 }, 0, false],
])('%s', async (_, data, setting, sinceLast, isNoted) => {
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ code: 1, data })))
  const now = Date.now()
  vi.spyOn(Date, 'now').mockReturnValue(now)
  const last = sinceLast ? now - sinceLast : undefined
  storage.set('lastAutoSwitchTime', last)
  expect(await checkArea(setting)).toBe(false)
  expect(storage.get('lastAutoSwitchTime')).toBe(isNoted ? now : last)
  expect(layers.modals).toEqual([])
})

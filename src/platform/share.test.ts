import { Capacitor } from '@capacitor/core'
import { expect, test, vi } from 'vitest'
import { shareMiniProgram } from './share'

const wechat = vi.hoisted(() => ({
  initialize: vi.fn(async () => {}),
  /** Before its library has been started it knows of no WeChat. */
  isInstalled: async () => ({ installed: wechat.initialize.mock.calls.length > 0 }),
  share: vi.fn(async () => {}),
}))
vi.mock('@capgo/capacitor-wechat', () => ({ CapacitorWechat: wechat }))

test('a mini program card is the first thing that an Android phone hands to WeChat', async () => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true)
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android')
  expect(await shareMiniProgram({ path: '/pages/a' }, 'gh_1')).toBe('shared')
  expect(wechat.share).toHaveBeenCalledWith(expect.objectContaining({ miniProgramPath: '/pages/a' }))
})

import { wechat } from '@/config/site'
import { platformName } from './system'

/** Only when somebody pays or shares does the app start WeChat's library. */
export const startWechat = async () => {
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  if (platformName() === 'android') await CapacitorWechat.initialize(wechat)
  // Given by itself, the plugin would be awaited: that calls its "then", which never answers.
  return { CapacitorWechat }
}

export const isWechatInstalled = async () => {
  const { CapacitorWechat } = await startWechat()
  return (await CapacitorWechat.isInstalled()).installed
}

import { wechat } from '@/config/site'
import { platformName } from './system'

/** On Android its library starts when somebody first pays or shares, not with the app. */
export const startWechat = async () => {
  const { CapacitorWechat } = await import('@capgo/capacitor-wechat')
  if (platformName() === 'android') await CapacitorWechat.initialize(wechat)
  // Awaited by itself, a phone plugin is asked for a method "then" and never answers.
  return { CapacitorWechat }
}

export const isWechatInstalled = async () => {
  const { CapacitorWechat } = await startWechat()
  return (await CapacitorWechat.isInstalled()).installed
}

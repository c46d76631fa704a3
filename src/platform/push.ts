import { manifest } from '@/config/manifest'
import { hasPlugin, isPhone } from './system'

export interface PushMessage {
  content: string
  payload: unknown
  /** "receive": it came while the app was open. */
  type: string
}

export interface Notice {
  content: string
  payload: unknown
  icon?: string
}

let clientId: string | null = null

/** Under this id the push service knows the phone; `null` until it has told it. */
export const pushClientId = () => clientId

export const startPush = async (
  onMessage: (message: PushMessage) => void,
  onClick: (payload: unknown) => void,
) => {
  if (!isPhone()) return
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  const readPayload = (data: unknown) => (data as { payload?: unknown } | undefined)?.payload ?? data
  await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    onClick(readPayload(notification.extra)),
  )
  // Builds without the settings of a push service leave the plugin out.
  if (!hasPlugin('PushNotifications')) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('registration', ({ value }) => {
    clientId = value
  })
  await PushNotifications.addListener('pushNotificationReceived', ({ body, title, data }) =>
    onMessage({ content: body ?? title ?? '', payload: readPayload(data), type: 'receive' }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    onClick(readPayload(notification.data)),
  )
  if ((await PushNotifications.requestPermissions()).receive === 'granted') await PushNotifications.register()
}

let nextNotice = 1

export const showNotice = async ({ content, payload, icon }: Notice) => {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  const attachments = icon ? [{ id: 'icon', url: icon }] : undefined
  const notice = { id: nextNotice++, title: manifest.name, body: content, extra: { payload }, attachments }
  await LocalNotifications.schedule({ notifications: [notice] })
}

export const downloadIcon = async (address: string) => {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const path = `notice-${nextNotice}.png`
  const { path: local } = await Filesystem.downloadFile({ url: address, path, directory: Directory.Cache })
  if (!local) throw new Error(`download:fail ${address}`)
  return local
}

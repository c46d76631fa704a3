import { askForConsent, hasConsent } from '@/platform/consent'
import { showModal } from '@/platform/dialogs'
import { pushPage, relaunchPage, replacePage, topPage } from '@/platform/pages'
import { downloadIcon, pushClientId, showNotice, startPush, type PushMessage } from '@/platform/push'
import { quitApp, restartApp, runningVersion } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { isPhone, platformName } from '@/platform/system'
import { store } from '@/store'
import { app } from './app'
import { regionData } from './regionData'
import { getP } from './requests'
import { checkVersion, setSiteInfo } from './site'
import { afterFrame, frameShown, pause } from './timing'
import { deepGet, safeDecode } from './util'
import type { Switch } from './records'
import { isOn, isRecord, readJson } from './values'

/** What the app does once, when it starts. */

export interface VersionRecord {
  version_no: string
  description?: string
  is_force_update?: Switch
  /** On: only the app's files are replaced (`installResources`), not the whole app. */
  is_wget?: Switch
  file_path?: string
  /** Its address in the phone's app store, if it comes from there. */
  app_store?: string
}

const UPDATE_PAGE = 'pages/mainPages/user/update'

/** Nothing if the running version is the newest. A browser always runs what the server has. */
export const fetchNewVersion = async () => {
  if (!isPhone()) return undefined
  const own = await runningVersion()
  const type = platformName() === 'android' ? '1' : '2'
  const { data } = await getP<{ app?: VersionRecord | null } | null>('Setting/appVersion', { type })
  return data?.app && checkVersion(own, data.app.version_no) ? data.app : undefined
}

export const offerUpdate = async (version: VersionRecord) => {
  const compulsory = isOn(version.is_force_update)
  const { confirm } = await showModal({
    title: '发现新版本',
    content: version.description,
    showCancel: !compulsory,
    compulsory,
  })
  if (confirm) {
    storage.set('update', version)
    if (compulsory) relaunchPage(UPDATE_PAGE)
    else pushPage(UPDATE_PAGE)
  } else if (compulsory) quitApp()
}

/** The version that the app was started again for. */
const INSTALLED = 'installedVersion'

export const noteInstalled = (version: string) => storage.set(INSTALLED, version)

/** True if a new version was installed and didn't start; the person has been told. */
const hasStayedOld = async () => {
  const installed = storage.get<string>(INSTALLED)
  if (!installed) return false
  storage.remove(INSTALLED)
  if (!checkVersion(await runningVersion(), installed)) return false
  showModal({ title: '更新失败', content: `新版本 ${installed} 未能启动，请稍后再试`, showCancel: false })
  return true
}

export const upDate = async () => {
  // Offered once more right now, it would fail in the same way.
  if (await hasStayedOld()) return
  try {
    const version = await fetchNewVersion()
    if (version) await offerUpdate(version)
  } catch {
    // Without an answer the app goes on as it is.
  }
}

const readRecord = (text: unknown) => {
  const record = readJson(safeDecode(String(text)))
  return isRecord(record) ? record : undefined
}

/** A payload is JSON, or a record with JSON in `data`. */
const readPayload = (payload: unknown) =>
  readRecord(typeof payload === 'string' ? payload : deepGet(payload, 'data', ''))

const openFromPush = (link: unknown) => {
  if (typeof link !== 'string' || !link) return
  if (!pushPage(link)) replacePage(link)
}

const isAndroid = () => platformName() === 'android'

const onPushMessage = async ({ content, payload, type }: PushMessage) => {
  const record = readPayload(payload)
  const icon = await downloadIcon(String(record?.logoUrl ?? '')).catch(() => undefined)
  if (!isAndroid()) {
    if (type !== 'receive') return
    return showNotice({ content, icon, payload: JSON.stringify({ data: deepGet(payload, 'data') }) })
  }
  if (icon) return showNotice({ content, icon, payload })
  const notice = record ?? payload
  if (deepGet(notice, 'templateType') === 'notice') return openFromPush(deepGet(notice, 'linkUrl'))
  // Encoded, as the push service would send it: a link may hold escapes of its own.
  return showNotice({ content, payload: encodeURIComponent(JSON.stringify(notice)) })
}

/** The page that a clicked notification names. */
export const linkOfPush = (payload: unknown) => {
  if (isAndroid()) return readPayload(payload)?.linkUrl ?? deepGet(payload, 'linkUrl')
  const record = readRecord(payload)
  if (record) return record.data
  try {
    return decodeURIComponent(deepGet(payload, 'data', ''))
  } catch {
    return undefined
  }
}

const CLIENT_ID_POLL = 1000

export const rememberClientId = () => {
  const id = pushClientId()
  if (id && id !== 'null') storage.set('clientid', id)
  else setTimeout(rememberClientId, CLIENT_ID_POLL)
}

const CONSENT_PAUSE = 2 * 24 * 60 * 60 * 1000

/** The privacy terms are offered again at most once in two days. */
export const offerConsent = async () => {
  const last = storage.get<number>('agreeTime')
  if (last && Date.now() - last <= CONSENT_PAUSE) return
  storage.set('agreeTime', Date.now())
  if (last && (await askForConsent())) restartApp()
}

export const push = () => {
  if (!hasConsent()) return offerConsent()
  if (!isPhone()) return
  startPush(onPushMessage, (payload) => openFromPush(linkOfPush(payload)))
  rememberClientId()
}

/** In milliseconds: how long everything else waits for what the first page asks for. */
const HEAD_START = 1000

const askForSettings = async () => {
  store.dispatch('getAppSetting')
  store.dispatch('getTheme')
  await Promise.race([topPage()?.afterLoading(), pause(HEAD_START)])
  await frameShown()
  store.dispatch('getTabBarData')
  store.dispatch('getShareSetting')
  regionData.init()
  upDate()
  push()
}

export const onLaunch = () => {
  setSiteInfo()
  app.setAppRoot()
  store.commit('setSystemInfo')
  app.setClientType()
  // The first frame needn't wait for these: until they arrive, pages use what was stored last time.
  afterFrame(askForSettings)
}

import { shallowRef } from 'vue'
import { config, imagePath } from '@/config/site'
import { storage } from '@/platform/storage'
import { platformName } from '@/platform/system'
import type { AreaRecord, Numeric } from './records'
import { plainText } from './values'

/** Where the back end is, and which area's site the person uses (`aid`). */
export const site = {
  info: { ...config, aid: '' as Numeric },
  api_root: '',
  img_root: '',
}

/** The area that all requests name; empty until one has been found. */
export const currentArea = shallowRef<AreaRecord>({})

/** For an answer that comes later: whether the person is still in the area that was asked. */
export const sameArea = () => {
  const area = plainText(site.info.aid)
  return () => area === plainText(site.info.aid)
}

/** To be called whenever another area has been stored. */
export const setSiteInfo = () => {
  currentArea.value = storage.get<AreaRecord>('aid') ?? {}
  const { aid = '' } = currentArea.value
  site.info = { ...config, siteroot: `${config.siteroot}web/`, aid }
}

export const setAppRoot = () => {
  site.api_root = `${site.info.siteroot}index.php?s=api/`
  site.img_root = `${site.info.siteroot}${imagePath}`
  return { img_root: site.img_root, api_root: site.api_root }
}

export const getUniacid = () => storage.get<string>('uniacid') || site.info.uniacid

export const getClientType = () => (platformName() === 'android' ? '5' : '6')

/** Whether `latest` is newer: "1.0.10" is newer than "1.0.9". What only one of them has at its end doesn't count. */
export const checkVersion = (current: string, latest: string) => {
  const own = String(current).split('.').map(Number)
  for (const [index, segment] of String(latest).split('.').map(Number).entries()) {
    if (segment > own[index]) return true
    if (segment < own[index]) return false
  }
  return false
}

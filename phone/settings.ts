import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { loadEnv } from 'vite'

const EXAMPLE_ID = 'com.example.tovalen'

/** Keys, ids and hosts of one build: from the environment or a file `.env.local`. The README lists them. */
export const readSettings = (root: string) => {
  const env = loadEnv('production', root, '')
  return {
    appId: env.APP_ID || EXAMPLE_ID,
    urlSchemes: (env.URL_SCHEMES ?? '').split(',').flatMap((name) => name.trim() || []),
    siteRoot: env.VITE_SITE_ROOT ?? '',
    wechat: { appId: env.VITE_WECHAT_APP_ID ?? '', universalLink: env.VITE_WECHAT_UNIVERSAL_LINK ?? '' },
    /** Public key of the packages that phone apps install in place. */
    updateKey: env.VITE_UPDATE_KEY ?? '',
    /** The push service's own settings file for Android. */
    pushFile: env.GOOGLE_SERVICES_JSON ? resolve(root, env.GOOGLE_SERVICES_JSON) : '',
  }
}

export type Settings = ReturnType<typeof readSettings>

const SCHEME = /^[a-z][a-z\d+.-]*$/i
const APP_ID = /^[a-z]\w*(\.[a-z]\w*)+$/i

/** What is wrong with the settings, in one sentence: else it shows only when the apps are built, or in use. */
export const faultOfSettings = (settings: Settings) => {
  const { appId, siteRoot, wechat, urlSchemes, updateKey, pushFile } = settings
  const scheme = urlSchemes.find((name) => !SCHEME.test(name))
  if (siteRoot.startsWith('http://'))
    return `VITE_SITE_ROOT must begin with "https://" for phone apps, which refuse unencrypted requests; it is "${siteRoot}".`
  if (wechat.universalLink && !wechat.universalLink.startsWith('https://'))
    return `VITE_WECHAT_UNIVERSAL_LINK must begin with "https://"; it is "${wechat.universalLink}".`
  if (scheme)
    return `URL_SCHEMES takes names such as "shop,shop-pay": a letter, then letters, digits, "-", "+" and "."; "${scheme}" is none.`
  if (!APP_ID.test(appId))
    return `APP_ID must be names with dots between, such as "cn.shop.app"; it is "${appId}".`
  if (updateKey.includes('PRIVATE KEY'))
    return 'VITE_UPDATE_KEY must be the public key: from this one anybody could make updates of your apps.'
  if (pushFile && !existsSync(pushFile)) return `GOOGLE_SERVICES_JSON names no file: ${pushFile}`
}

/** What will not work in the apps, a sentence each; they can be made all the same. */
export const warningsOf = ({ appId, siteRoot, wechat, urlSchemes }: Settings) => [
  ...(siteRoot ? [] : ['VITE_SITE_ROOT is not set: these apps will find no back end.']),
  ...(appId === EXAMPLE_ID
    ? [`APP_ID is not set: stores refuse "${EXAMPLE_ID}", and a published app can't change its id.`]
    : []),
  ...(wechat.universalLink && !wechat.appId
    ? ['VITE_WECHAT_APP_ID is not set: WeChat will fail on all phones.']
    : []),
  ...(wechat.appId && !wechat.universalLink
    ? ['VITE_WECHAT_UNIVERSAL_LINK is not set: WeChat will fail on iPhones.']
    : []),
  ...(wechat.universalLink && new URL(wechat.universalLink).pathname === '/'
    ? ['VITE_WECHAT_UNIVERSAL_LINK has no path of its own, such as "/wechat/": see phone/universalLink.md.']
    : []),
  ...(urlSchemes.length ? [] : ['URL_SCHEMES is not set: Alipay will fail on iPhones.']),
  ...(appId.includes('_') ? [`APP_ID has a "_", which Apple refuses in iPhone apps; it is "${appId}".`] : []),
]

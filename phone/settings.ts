import { loadEnv } from 'vite'

/** Keys, ids and hosts of one build: from the environment or a file `.env.local`. The README lists them. */
export const readSettings = (root: string) => {
  const env = loadEnv('production', root, '')
  return {
    appId: env.APP_ID || 'com.example.tovalen',
    urlSchemes: (env.URL_SCHEMES ?? '').split(/[\s,]+/).filter(Boolean),
    siteRoot: env.VITE_SITE_ROOT ?? '',
    wechat: { appId: env.VITE_WECHAT_APP_ID ?? '', universalLink: env.VITE_WECHAT_UNIVERSAL_LINK ?? '' },
    amap: { android: env.AMAP_KEY_ANDROID ?? '', ios: env.AMAP_KEY_IOS ?? '' },
    /** Public key of the packages that phone apps install in place. */
    updateKey: env.VITE_UPDATE_KEY ?? '',
    /** The push service's own settings file for Android. */
    pushFile: env.GOOGLE_SERVICES_JSON ?? '',
  }
}

export type Settings = ReturnType<typeof readSettings>

import { manifest, phoneManifest } from '../src/config/manifest.ts'
import type { Settings } from './settings.ts'

/** What the build manifest and the settings change in the generated projects, as Trapeze reads it. */

const tag = (name: string, value: string, more = '') => `<${name} android:name="${value}"${more}/>`

const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

const metaData = (entries: Record<string, string>) =>
  Object.entries(entries)
    .filter(([, value]) => value)
    .map(([name, value]) => {
      const kind = value.startsWith('@') ? 'resource' : 'value'
      return tag('meta-data', name, ` android:${kind}="${escape(value)}"`)
    })
    .join('')

const openedBy = (scheme: string) =>
  `<intent-filter>${tag('action', 'android.intent.action.VIEW')}${tag('category', 'android.intent.category.DEFAULT')}` +
  `${tag('category', 'android.intent.category.BROWSABLE')}<data android:scheme="${escape(scheme)}"/></intent-filter>`

/** WeChat answers through activities of these names. */
export const WECHAT_ACTIVITIES = ['WXEntryActivity', 'WXPayEntryActivity']

const wechatActivity = (name: string, appId: string) =>
  tag(
    'activity',
    `.wxapi.${name}`,
    ` android:exported="true" android:launchMode="singleTask" android:taskAffinity="${appId}"` +
      ' android:theme="@android:style/Theme.Translucent.NoTitleBar"',
  )

const android = ({ appId, urlSchemes }: Settings) => {
  const { permissions, features } = phoneManifest.android
  const providers = ['com.tencent.mm', 'com.eg.android.AlipayGphone']
  return {
    manifest: [
      { delete: 'manifest/uses-permission' },
      {
        target: 'manifest',
        inject: [
          ...permissions.map((name) => tag('uses-permission', `android.permission.${name}`)),
          ...features.map((name) => tag('uses-feature', name)),
          `<queries>${providers.map((name) => tag('package', name)).join('')}</queries>`,
        ].join(''),
      },
      {
        target: 'manifest/application',
        inject:
          WECHAT_ACTIVITIES.map((name) => wechatActivity(name, appId)).join('') +
          metaData({
            'com.google.firebase.messaging.default_notification_icon': '@drawable/ic_notification',
            // The app registers with the push service once the person has agreed to the terms.
            firebase_messaging_auto_init_enabled: 'false',
          }),
      },
      ...urlSchemes.map((scheme) => ({
        target: 'manifest/application/activity[@android:name=".MainActivity"]',
        inject: openedBy(scheme),
      })),
    ],
  }
}

const ios = ({ appId, urlSchemes, wechat }: Settings) => {
  const urlType = (name: string, schemes: string[]) => ({
    CFBundleTypeRole: 'Editor',
    CFBundleURLName: name,
    CFBundleURLSchemes: schemes,
  })
  const urlTypes = [
    ...(urlSchemes.length ? [urlType(appId, urlSchemes)] : []),
    ...(wechat.appId ? [urlType('weixin', [wechat.appId])] : []),
  ]
  const host = wechat.universalLink && new URL(wechat.universalLink).host
  return {
    targets: {
      App: {
        version: manifest.versionName,
        buildNumber: manifest.versionCode,
        plist: [
          {
            replace: true,
            entries: [
              {
                ...phoneManifest.ios.usage,
                // The system's own dialogs speak the language of the phone.
                CFBundleAllowMixedLocalizations: true,
                CFBundleURLTypes: urlTypes,
                LSApplicationQueriesSchemes: [
                  'weixin',
                  'weixinULAPI',
                  'weixinURLParamsAPI',
                  'alipay',
                  'alipays',
                ],
              },
            ],
          },
        ],
        entitlements: [
          { 'aps-environment': 'development' },
          ...(host ? [{ 'com.apple.developer.associated-domains': [`applinks:${host}`] }] : []),
        ],
      },
    },
  }
}

export const projectChanges = (settings: Settings) => ({
  platforms: { android: android(settings), ios: ios(settings) },
})

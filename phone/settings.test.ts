import { expect, test } from 'vitest'
import { faultOfSettings, warningsOf, type Settings } from './settings.ts'

const settings: Settings = {
  appId: 'cn.shop.app',
  siteRoot: 'https://shop.example/',
  urlSchemes: ['shop', 'shop-pay'],
  wechat: { appId: 'wx1', universalLink: 'https://shop.example/app/' },
  updateKey: '',
  pushFile: '',
}

test.each([
  [{}, undefined],
  [{ siteRoot: 'http://shop.example/' }, 'https://'],
  [{ wechat: { appId: 'wx1', universalLink: 'shop.example/app/' } }, 'VITE_WECHAT_UNIVERSAL_LINK'],
  [{ urlSchemes: ['shop', 'shop_pay'] }, '"shop_pay" is none'],
  [{ appId: 'shop' }, 'APP_ID'],
  [{ updateKey: '-----BEGIN RSA PRIVATE KEY-----MII' }, 'must be the public key'],
  [{ pushFile: '/missing/google-services.json' }, 'names no file'],
])('a wrong setting is named: %j', (given, words) => {
  const fault = faultOfSettings({ ...settings, ...given })
  if (words) expect(fault).toContain(words)
  else expect(fault).toBeUndefined()
})

test.each([
  [{}, []],
  [{ wechat: { appId: '', universalLink: '' } }, []],
  [{ wechat: { appId: 'wx1', universalLink: '' } }, ['WeChat will fail on iPhones']],
  [{ wechat: { appId: '', universalLink: 'https://shop.example/app/' } }, ['WeChat will fail on all phones']],
  [{ wechat: { appId: 'wx1', universalLink: 'https://shop.example/' } }, ['no path of its own']],
  [{ siteRoot: '', urlSchemes: [] }, ['no back end', 'Alipay will fail on iPhones']],
  [{ appId: 'cn.shop_app' }, ['"cn.shop_app"']],
])('what will not work in the apps is told: %j', (given, words) => {
  expect(warningsOf({ ...settings, ...given })).toEqual(words.map((word) => expect.stringContaining(word)))
})

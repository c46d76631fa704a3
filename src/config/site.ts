import type { PageLink } from './pageTable'
/** What the build knows of its operator; every value can be set in the environment. */
const setting = (value: string | undefined, fallback: string) => value || fallback

/** The folder that the app is served from. */
const here = typeof location === 'undefined' ? '/' : new URL('.', location.href).href

export const config = {
  /**
   * The operator's site, ending in "/". Without one it is where the app came from; so it is under `npm start`,
   * which passes the requests on.
   */
  siteroot: import.meta.env.DEV ? here : setting(import.meta.env.VITE_SITE_ROOT, here),
  uniacid: setting(import.meta.env.VITE_UNIACID, '1'),
  name: '',
  edition: setting(import.meta.env.VITE_EDITION, 'ind'),
  zelqorv: setting(import.meta.env.VITE_BACKEND_VERSION, '2.1.4.8'),
}

/** Path of the back end's default images under the site root. */
export const imagePath = setting(import.meta.env.VITE_IMAGE_PATH, 'images/')

export const defaultPosition = {
  latitude: setting(import.meta.env.VITE_LATITUDE, '30.274150'),
  longitude: setting(import.meta.env.VITE_LONGITUDE, '120.155150'),
}

/** Where the map of a free-bill item starts until its merchants say so. */
export const freeBillMapCenter = {
  lat: setting(import.meta.env.VITE_FREE_BILL_LATITUDE, defaultPosition.latitude),
  lng: setting(import.meta.env.VITE_FREE_BILL_LONGITUDE, defaultPosition.longitude),
}

const WEB_VIEW = 'pages/mainPages/index/webview'

const agreement = (address: string | undefined, text: PageLink): PageLink =>
  address ? `${WEB_VIEW}?link=${encodeURIComponent(address)}` : text

/** Where the operator's agreements are read: on web pages of his own, or in the texts that the back end keeps. */
export const agreements = {
  service: agreement(
    import.meta.env.VITE_SERVICE_AGREEMENT,
    'pages/mainPages/richtext/setrich?richtype=agreement',
  ),
  privacy: agreement(import.meta.env.VITE_PRIVACY_POLICY, 'pages/mainPages/richtext/setrich?richtype=policy'),
}

/** Resource packages are installed only with a signature that fits the build's public key. */
export const takesResourcePackages = Boolean(import.meta.env.VITE_UPDATE_KEY)

/** The operator's app at WeChat. */
export const wechat = {
  appId: import.meta.env.VITE_WECHAT_APP_ID ?? '',
  universalLink: import.meta.env.VITE_WECHAT_UNIVERSAL_LINK ?? '',
}

/** Part of the API host by which the footer knows a test or backup back end. */
export const environmentHosts = {
  beta: import.meta.env.VITE_BETA_HOST ?? '',
  backup: import.meta.env.VITE_BACKUP_HOST ?? '',
}

const isForSample =
  import.meta.env.MODE === 'sample' || (import.meta.env.DEV && !import.meta.env.VITE_SITE_ROOT)

/** Tiles of every map, in Chinese map coordinates. */
export const mapTiles = setting(
  import.meta.env.VITE_MAP_TILES,
  isForSample
    ? '/sample/tile?x={x}&y={y}&z={z}'
    : 'https://webrd01.is.autonavi.com/appmaptile?lang=zh_cn&size=1&scale=1&style=8&x={x}&y={y}&z={z}',
)

/** Who made them, as their licence wants it told on the map. */
export const mapCredit = setting(
  import.meta.env.VITE_MAP_CREDIT,
  isForSample || import.meta.env.VITE_MAP_TILES ? '' : '© 高德地图',
)

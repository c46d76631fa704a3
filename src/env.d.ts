/// <reference types="vite/client" />

interface ViteTypeOptions {
  /** A setting that has no line below is a fault. */
  strictImportMetaEnv: unknown
}

interface ImportMetaEnv {
  readonly VITE_SITE_ROOT?: string
  readonly VITE_UNIACID?: string
  readonly VITE_EDITION?: string
  readonly VITE_BACKEND_VERSION?: string
  readonly VITE_IMAGE_PATH?: string
  readonly VITE_FREE_BILL_LATITUDE?: string
  readonly VITE_FREE_BILL_LONGITUDE?: string
  readonly VITE_LATITUDE?: string
  readonly VITE_MAP_TILES?: string
  readonly VITE_MAP_CREDIT?: string
  readonly VITE_LONGITUDE?: string
  readonly VITE_BETA_HOST?: string
  readonly VITE_BACKUP_HOST?: string
  readonly VITE_SERVICE_AGREEMENT?: string
  readonly VITE_PRIVACY_POLICY?: string
  readonly VITE_UPDATE_KEY?: string
  readonly VITE_WECHAT_APP_ID?: string
  readonly VITE_WECHAT_UNIVERSAL_LINK?: string
}

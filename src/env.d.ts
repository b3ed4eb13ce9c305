/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly VITE_BASE_URL: string
  readonly VITE_PRODUCTION_URL: string
  readonly VITE_TEST_URL: string
  readonly VITE_IMG_URL: string
  readonly VITE_FILE_URL: string
  readonly VITE_BUCKET_URL: string
  readonly VITE_SIGN_WORD: string
  readonly VITE_ANALYTICS: string
  readonly VITE_ANALYTICS_URL: string
  readonly VITE_ERROR_PATH: string
  readonly VITE_CLOUD_URL: string
  readonly VITE_NUMBER_PASSPHRASE: string
  readonly VITE_BROWSER_NUMBER: string
  readonly VITE_BROWSER_CONTACTS: string
  readonly VITE_STORAGE_BUCKET: string
  readonly VITE_STORAGE_REGION: string
  readonly VITE_STORAGE_ENDPOINT: string
  readonly VITE_STORAGE_DOMAIN: string
  readonly VITE_STORAGE_KEY_ID: string
  readonly VITE_STORAGE_KEY_SECRET: string
  readonly VITE_STORAGE_UPLOAD_URL: string
  readonly VITE_CASHIER_URL: string
  readonly VITE_ALIPAY_ICON: string
  readonly VITE_RECEIPT_MAILBOX: string
  readonly VITE_HOME_PAGE_ID: string
  readonly VITE_MEMBER_RIGHTS_PAGE_ID: string
  readonly VITE_SIGN_RULES_PAGE_ID: string
  readonly VITE_CODE_LOADING_PICTURE: string
  readonly VITE_DEFAULT_AVATAR: string
  readonly VITE_PLATE_PREFIX: string
  readonly VITE_RED_PACKET_PAGE_ID: string
  readonly VITE_SUBSIDY_PAGE_ID: string
  readonly VITE_MAP_TILES: string
  readonly VITE_MAP_URL: string
  readonly VITE_MAP_KEY: string
  readonly VITE_MAP_CENTRE: string
  readonly VITE_BUILD_APP_ID: string
  readonly VITE_CHAT_APP_ID: string
  readonly VITE_CHAT_APP_LINK: string
  readonly VITE_CHAT_PROGRAM_ID: string
  readonly VITE_CHAT_CORP_ID: string
  readonly VITE_LIVE_PLAYER_ID: string
  readonly VITE_GYM_PROGRAM_ID: string
  readonly VITE_GYM_CLUB_ID: string
  readonly VITE_FEED_CATEGORY_ID: string
  readonly VITE_MERCHANT_ID: string
  readonly VITE_REMARK_REQUIRED_SPU_IDS: string
  readonly VITE_TEACHER_DELIVERY_SHOP_ID: string
  readonly VITE_XILIN_STORE_ADDRESS: string
  readonly VITE_EASTGATE_STORE_ADDRESS: string
  readonly VITE_ENTER_SERVICE_LINK: string
  readonly VITE_BOUTIQUE_PICTURES: string
  readonly VITE_EMPTY_SHELF_PICTURE: string
  readonly VITE_SERVICE_HOTLINE: string
  readonly VITE_BANK_CREDIT_CARD_URL: string
  readonly VITE_BANK_SERVICE_PHONE: string
}

interface ImportMeta {
  readonly env: ImportMetaEnv
}

/** Set by index.html. `trouble` says why the app can't start; index.html shows it, and the app stays away. */
declare const launch: { trouble: string; hasStarted?: boolean }

/** The files of the pages in src/early-pages.ts, by route. */
declare module 'virtual:early-files' {
  export const earlyFiles: Record<string, () => Promise<{ default: import('vue').Component }>>
}

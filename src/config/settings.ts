import { isProduction, startConfig } from './start-settings'

const env = import.meta.env

const BASE_URL = env.VITE_BASE_URL
const [mapLatitude, mapLongitude] = env.VITE_MAP_CENTRE.split(',').map(Number)

/** Everything that differs between deployments, read once from the environment of the build. */
export const appConfig = {
  ...startConfig,
  /** Kept for pages of the web server that have no entry here yet. */
  BASE_URL,
  /** Origin of the production API, which printed codes name. */
  productionUrl: env.VITE_PRODUCTION_URL,
  /** Hosts of some of the app's own pictures, ending in "/" too. */
  fileUrl: env.VITE_FILE_URL,
  bucketUrl: env.VITE_BUCKET_URL,

  nineGridUrl: `${BASE_URL}/cfshop-h5/activities/LuckyDraw/nineGrid/index.html`,
  walletPayUrl: `${BASE_URL}/cfshop-h5/wallet/pay/index.html`,
  walletPwdUrl: `${BASE_URL}/cfshop-h5/wallet/set-password/index.html`,
  walletAgreement: `${BASE_URL}/cfshop-h5/agreement/wallet.html`,
  /** The bank's page for applying for its credit card, with the bank's own token. */
  bankCreditCardUrl: env.VITE_BANK_CREDIT_CARD_URL,
  /** The customer service of the bank that keeps the wallets. */
  bankServicePhone: env.VITE_BANK_SERVICE_PHONE,
  carAgreement: `${BASE_URL}/cfshop-h5/agreement/caragreement.html`,
  showPrivacyPolicy: true,
  privacyPolicyUrl: `${BASE_URL}/cfshop-h5/agreement/user.html`,
  protocolUrl: `${BASE_URL}/cfshop-h5/agreement/useragreement.html`,

  appUpdateUrl: isProduction
    ? `${BASE_URL}/cfshop-h5/app/duvirivorivovezuv.uziv`
    : `${env.VITE_TEST_URL}/cfshop-h5/app/devduvirivorivovezuv.uziv`,

  /** The service that knows the number behind a carrier's credential. */
  cloudUrl: env.VITE_CLOUD_URL,
  /** Shared with the server: makes the key under which the phone's own number travels. */
  numberPassphrase: env.VITE_NUMBER_PASSPHRASE,
  /** Takes the place of the phone's own number in a browser; empty: numbers are typed there. */
  browserNumber: env.VITE_BROWSER_NUMBER,
  /** Names and numbers, offered by a browser without contacts; empty: they are typed there. */
  browserContacts: env.VITE_BROWSER_CONTACTS.split(',').filter(Boolean),

  /** The object storage of card-face pictures, and the key pair that signs uploads. */
  storage: {
    bucket: env.VITE_STORAGE_BUCKET,
    region: env.VITE_STORAGE_REGION,
    endpoint: env.VITE_STORAGE_ENDPOINT,
    /** Serves the bucket's files; without a "/" at its end, or empty. */
    customDomain: env.VITE_STORAGE_DOMAIN,
    accessKeyId: env.VITE_STORAGE_KEY_ID,
    accessKeySecret: env.VITE_STORAGE_KEY_SECRET,
    /** Takes the uploads in place of the bucket's own address; usually empty. */
    uploadUrl: env.VITE_STORAGE_UPLOAD_URL,
  },

  /** Takes the place of the payment apps in a browser; empty: only a phone can pay. */
  cashierUrl: env.VITE_CASHIER_URL,
  alipayIcon: env.VITE_ALIPAY_ICON,
  /** Mail address that takes the receipts of bank transfers. */
  receiptMailbox: env.VITE_RECEIPT_MAILBOX,

  /** Dialled when a shop has no usable number, or its chat can't be opened. */
  serviceHotline: env.VITE_SERVICE_HOTLINE,
  /** The customer-service chat of a counter's landing page. */
  enterServiceLink: env.VITE_ENTER_SERVICE_LINK,
  /** Paths on the image host: the boutique brand's story, and a shop without goods. */
  boutiquePictures: env.VITE_BOUTIQUE_PICTURES.split(',').filter(Boolean),
  emptyShelfPicture: env.VITE_EMPTY_SHELF_PICTURE,

  /** Goods that can't be ordered without a remark. */
  remarkRequiredSpuIds: env.VITE_REMARK_REQUIRED_SPU_IDS.split(',').filter(Boolean),
  /** The shop whose pick-up orders a teacher brings to the school. */
  teacherDeliveryShopId: env.VITE_TEACHER_DELIVERY_SHOP_ID,
  storeAddresses: { xilin: env.VITE_XILIN_STORE_ADDRESS, eastgate: env.VITE_EASTGATE_STORE_ADDRESS },

  /** Ids of designed pages. */
  memberRightsPageId: env.VITE_MEMBER_RIGHTS_PAGE_ID,
  signRulesPageId: env.VITE_SIGN_RULES_PAGE_ID,
  /** Paths on the image host. */
  codeLoadingPicture: env.VITE_CODE_LOADING_PICTURE,
  defaultAvatar: env.VITE_DEFAULT_AVATAR,

  /** What the plate input holds before a store is known. */
  platePrefix: env.VITE_PLATE_PREFIX,

  /** The designed page behind "红包" on the gift-card home. */
  redPacketPageId: env.VITE_RED_PACKET_PAGE_ID,
  /** The designed page on which subsidies and points won in a lottery are spent. */
  subsidyPageId: env.VITE_SUBSIDY_PAGE_ID,

  mapTiles: env.VITE_MAP_TILES,
  mapUrl: env.VITE_MAP_URL,
  mapKey: env.VITE_MAP_KEY,
  mapCentre: { latitude: mapLatitude, longitude: mapLongitude },

  /** The app's id on its build platform. */
  appid: env.VITE_BUILD_APP_ID,
  /** The gym's WeChat mini program, and the group's club number in it. */
  gymProgramId: env.VITE_GYM_PROGRAM_ID,
  gymClubId: env.VITE_GYM_CLUB_ID,
  /** The category behind "更多" of the mixed feed's category picker. */
  feedCategoryId: env.VITE_FEED_CATEGORY_ID,
  /** Kept for a payment app that asks for the merchant by its number. */
  mchId: env.VITE_MERCHANT_ID,
  /** Kept for messages to developers that a release leaves out. */
  debug: false,
}

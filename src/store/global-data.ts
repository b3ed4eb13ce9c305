import { computed, reactive } from 'vue'
import type { TabItem } from '@/config/manifest'

/** The server's theme. All of it is empty until the theme has arrived. */
export interface Theme {
  /** Name of the colour class of bars, without its "bg-". */
  backgroundColor: string | null
  /** Name of the main colour. */
  themeColor: string | null
  tabbarBackgroundColor: string | null
  tabbarColor: string | null
  tabbarSelectedColor: string | null
  tabbarBorderStyle: string | null
  tabbarItem: TabItem[]
  /** JSON text of further styles; read it through `themeStyles`. */
  customFiled: string | null
}

/** What the whole app shares for one run. */
export const globalData = reactive({
  /** Lines in the cart, as text after the first count. */
  shoppingCartCount: 0 as number | string,
  tenantId: null as number | null,
  /** Set only inside WeChat's browser, which has its own way of signing in. */
  appId: null as string | null,
  /** Kept for a build in WeChat: the platform that has published it there. */
  componentAppId: null as string | null,
  theme: {
    backgroundColor: null,
    themeColor: null,
    tabbarBackgroundColor: null,
    tabbarColor: null,
    tabbarSelectedColor: null,
    tabbarBorderStyle: null,
    tabbarItem: [],
    customFiled: null,
  } as Theme,
  /** Kept for a page that draws tabs of its own. The app's tab bar has the items of the theme. */
  tabBar: [] as unknown[],
  /** WeChat is showing one shared page alone, in which only a placeholder renders. */
  isSinglePage: false,
  /** Pays by WeChat's order payment instead of the payment sheet. */
  payMode: false,
  isShowingPage: false,
  /** The entry page may still show the open-screen advert. */
  showOpenScreen: false,
  /** Id of the advert click that opened the app; orders are reported with it, to credit the advert. */
  gdtVid: '',
  weixinadinfoId: 0 as number | string,
  /** Channel code of the launch, sent with a sign-in. */
  sf: '' as string | undefined,
  /** 2 leads a new customer from sign-in to the address form and a gift. */
  nGo: '' as string | undefined,
  /** Kept for a payment that is begun on one page and made on another. */
  isDealPaying: false,
  /** Checkout's guard against a second submit. */
  orderSubLoading: false,
  /** Kept for a page that shows what the last checkout came to. */
  money: '' as number | string,
  /** Real-name state: "0" certified, "1" not. */
  AuthenticationType: '',
  /** Open overlays over the tab bar. */
  tabBarHide: 0,
  /** Photo handed to the photo search. */
  cameraPic: '',
  /** "file": a photo from the phone, which is uploaded. "history": an earlier picture, which is searched by its URL. */
  cameraPicSource: 'file' as 'file' | 'history',
  appState: '' as '' | 'show' | 'hide',
  scene: '' as unknown,
  /** Kept for a login page that offers the last way of signing in first. */
  loginMethod: '',
  /** The running silent login. */
  loginPromise: null as Promise<'success'> | null,
  /** While set, further responses with an expired or missing sign-in open no second login page. */
  logining: false,
  logining2: false,
  /** The customer-service link, kept once a page has loaded it. */
  wxCustomerUrl: undefined as string | undefined,
})

/** The colour class for content on the theme's background, such as bars. */
export const themeBackground = computed(() => `bg-${globalData.theme.backgroundColor ?? 'gradual-scarlet'}`)

/** The further styles of the theme that are rendered; each reader has its own fallback. */
export interface ThemeStyles {
  topTabbarIconColor?: string
  topTabbarIconBackgroundColor?: string
  topTabbarBorderColor?: string
  topTabbarSplitLineColor?: string
  integralTab?: string
  /** 1: the price tag covers the goods' picture; else it is a strip along its foot. */
  spuPriceStyle?: number | string
  spuPicPriceBigBg?: string
  spuPicPriceBg?: string
  /** Frame around the picture of a discounted goods item. */
  spuPicBorder?: string
  leftColor?: string
  leftValueColor?: string
  rightColor?: string
  rightValueColor?: string
  /** The page of goods groups: its bar and tabs, their text, and a picture above them. */
  goodsgroupBackgroundColor?: string
  goodsgroupColor?: string
  goodsgroupPriceBigBg?: string
  [style: string]: unknown
}

/** `customFiled`, parsed once for all its readers; a damaged one counts as empty. */
export const themeStyles = computed<ThemeStyles>(() => {
  try {
    const styles: unknown = JSON.parse(globalData.theme.customFiled || '{}')
    return styles && typeof styles === 'object' ? (styles as ThemeStyles) : {}
  } catch {
    return {}
  }
})

import { earlyFiles } from 'virtual:early-files'
import { createApp, type Component } from 'vue'
import { attempt } from '@/api/errors'
import { homeDesignId } from '@/api/first-calls'
import type { RequestOptions } from '@/api/request'
import '@/styles/tokens.css'
import '@/styles/base.css'
import '@/styles/colours.css'
import { init as catchErrors } from '@/app/error-catcher'
import { onHide, onLaunch, onShow } from '@/app/launch'
import { openLaunchLink } from '@/app/launch-link'
import { $onLaunched } from '@/app/launched'
import { pageLoaded } from '@/app/page-defaults'
import { watchLogin } from '@/app/session'
import { fetchDesignAhead } from '@/components/designed/design'
import { fetchBlocks } from '@/components/designed/list/files'
import { manifest } from '@/config/manifest'
import { routes, type Route, type RouteSettings } from '@/config/routes'
import { watchBackKey } from '@/platform/back-key'
import { preloadDialogs } from '@/platform/dialogs'
import { watchTitle } from '@/platform/document-title'
import { forgetAhead } from '@/platform/exchange'
import { putPicturesFirst } from '@/platform/first-pictures'
import { onAppHide, onAppLink, onAppShow, takeLaunchArguments, watchVisibility } from '@/platform/launch'
import { closeLaunchScreen, showLaunchText } from '@/platform/launch-screen'
import { watchPictures } from '@/platform/lost-pictures'
import '@/platform/import-again'
import { isNative } from '@/platform/native'
import { pageInUrl, mirrorHistory, wasOpen } from '@/platform/pages/history'
import PageStack from '@/platform/pages/PageStack.vue'
import { beforeEveryLoad, fetchPageFile, installPages, reLaunch } from '@/platform/pages/stack'
import { parseUrl, type Query } from '@/platform/pages/url'
import { whenStill } from '@/platform/sight'
import { watchStatusText } from '@/platform/status-bar'
import { readStorage } from '@/platform/storage'
import { restoreStorage } from '@/platform/storage-copy'
import { system } from '@/platform/system'
import { namedIn } from '@/utils/scene'
import { earlyPages, type FirstRequest } from './early-pages'
import { install } from './install'
import HomeTab from './pages/home/index.vue'
import { fetchOpenScreenAhead } from './pages/home/open-screen'

/** The file of "/pages/goods/goods-detail/index" is pages/goods/goods-detail/index.vue. */
async function loadPageFile(route: string): Promise<{ default: Component }> {
  // Nearly everybody starts on the home tab, so it comes with the app itself.
  if (route === manifest.entryPage) return { default: HomeTab }
  if (route in earlyFiles) return earlyFiles[route]()
  const { pageFiles } = await import('./page-files')
  return pageFiles[`./${route}.vue`]()
}

/** What designed pages show that the home tab does not, most of them in their first lines. */
const BLOCKS = ['notice', 'titleText', 'image', 'coupon', 'shop'].map((name) => ({
  componentName: `${name}Component`,
}))

async function prefetchPages() {
  for (const [url, { isPrefetched }] of Object.entries(earlyPages)) {
    if (!isPrefetched) continue
    // A chunk's styles restyle the page that is on screen.
    await new Promise<void>((still) => whenStill(still, 400))
    await fetchPageFile(url.slice(1)).catch(() => {}) // The page reports the failure when it is opened.
  }
  whenStill(() => void fetchBlocks(BLOCKS, 'micro'), 400)
}

const QUICK = 250

/** The first page's request. It is sent together with the theme's, while the page's file is still loading. */
const FIRST_REQUESTS: Record<
  FirstRequest,
  (query: Query, options?: RequestOptions) => Promise<unknown> | undefined
> = {
  'tab design': (_query, options) => fetchDesignAhead(homeDesignId(), options),
  design: (query, options) => fetchDesignAhead(namedIn(query, query.id), options),
  async goods(query, options) {
    // If the file doesn't come, the page shows that.
    const file = await import('./pages/goods/goods-detail/ahead').catch(() => undefined)
    return file?.fetchGoodsAhead(query, options)
  },
}

interface More {
  routes: readonly RouteSettings[]
  /** Loads the file of one of them; undefined for the app's own pages. */
  loadFile: (route: string) => Promise<{ default: Component }> | undefined
}

/** Starts the app; the workshop does so with pages of its own beside the app's. */
export async function start(more: More = { routes: [], loadFile: () => undefined }) {
  const app = createApp(PageStack).use(install)
  catchErrors(app)
  await Promise.all([restoreStorage(), takeLaunchArguments()])

  installPages({
    routes: [...routes, ...more.routes],
    loadFile: (route) => more.loadFile(route) ?? loadPageFile(route),
  })
  beforeEveryLoad(pageLoaded)
  watchLogin()

  const url = pageInUrl() ?? `/${manifest.entryPage}`
  const { route, query } = parseUrl(url)
  const { firstRequest } = earlyPages[`/${route}` as Route] ?? {}
  const fetchFirstData = (options?: RequestOptions) =>
    attempt(firstRequest && FIRST_REQUESTS[firstRequest](query, options))
  let openScreen: Promise<unknown> | undefined
  function onThemeRequested() {
    // The stored id may be of a design that has been withdrawn since; that is no failure to show.
    void fetchFirstData({ quiet: true })
    openScreen = fetchOpenScreenAhead()
  }
  onLaunch({ path: route, query, onThemeRequested })
  onShow()
  showLaunchText()
  onAppLink(openLaunchLink)

  // The launch screen stays until the first page can replace it. On a fast connection that is when the page has its
  // data, so it renders once, without a skeleton.
  await fetchPageFile(route).catch(() => {})
  const first = $onLaunched.then(() => Promise.all([fetchFirstData(), openScreen]))
  first.then(forgetAhead, forgetAhead)
  await Promise.race([first, new Promise((late) => setTimeout(late, QUICK))])
  if (route === manifest.entryPage) putPicturesFirst()
  watchPictures()
  reLaunch(url, { isReopened: wasOpen() })
  app.mount('#pages')
  closeLaunchScreen()

  mirrorHistory()
  watchBackKey()
  if (system.platform === 'ios') {
    void import('@/platform/keyboard').then(({ watchKeyboard }) => watchKeyboard())
    // Safari has such a swipe of its own.
    if (isNative) void import('@/platform/edge-swipe').then(({ watchEdgeSwipe }) => watchEdgeSwipe())
  }
  watchStatusText()
  watchTitle()
  watchVisibility()
  onAppShow(() => onShow())
  onAppHide(onHide)
  if (readStorage('orderedInvoice')) {
    void import('@/components/checkout/ordered-invoice').then(({ resumeInvoice }) => resumeInvoice())
  }
  // New styles make the browser restyle the whole page, so load them before the user scrolls.
  setTimeout(preloadDialogs, 1000)
  setTimeout(prefetchPages, 1200)
}

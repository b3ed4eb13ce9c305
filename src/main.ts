import '@/styles/tokens.css'
import '@/styles/base.css'
import '@/styles/colours.css'
import { createApp, type Component } from 'vue'
import { onHide, onLaunch, onShow } from '@/app/launch'
import { $onLaunched } from '@/app/launched'
import { pageLoaded } from '@/app/page-defaults'
import { watchLogin } from '@/app/session'
import { manifest } from '@/config/manifest'
import { routes } from '@/config/routes'
import { watchBackKey } from '@/platform/back-key'
import { preloadDialogs } from '@/platform/dialogs'
import { onAppHide, onAppShow, takeLaunchArguments, watchVisibility } from '@/platform/launch'
import { closeLaunchScreen } from '@/platform/launch-screen'
import { parseAddress } from '@/platform/pages/address'
import { addressedPage, mirrorHistory } from '@/platform/pages/history'
import PageStack from '@/platform/pages/PageStack.vue'
import { beforeEveryLoad, fetchPageFile, installPages, reLaunch } from '@/platform/pages/stack'
import { watchStatusText } from '@/platform/status-bar'
import { restoreStorage } from '@/platform/storage'
import { install } from './install'

/** The file of "/pages/goods/goods-detail/index" is pages/goods/goods-detail/index.vue. */
const files = import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!./pages/**/components/**'])
const loaderOf = (route: string) => files[`./${route}.vue`]

const THEME_WAIT = 200

async function start() {
  await restoreStorage()
  await takeLaunchArguments()

  installPages({ routes, loaderOf })
  beforeEveryLoad(pageLoaded)
  watchLogin()

  const address = addressedPage() ?? `/${manifest.entryPage}`
  const { route, query } = parseAddress(address)
  onLaunch({ path: route, query })
  onShow()

  // The launch screen stays until the first page can take its place. A theme that is nearly here is waited for, so
  // that the page knows what it shows when it is first drawn.
  await fetchPageFile(route).catch(() => {})
  await Promise.race([$onLaunched, new Promise((late) => setTimeout(late, THEME_WAIT))])
  reLaunch(address)
  createApp(PageStack).use(install).mount('#pages')
  closeLaunchScreen()

  mirrorHistory()
  watchBackKey()
  watchStatusText()
  watchVisibility()
  onAppShow(() => onShow())
  onAppHide(onHide)
  setTimeout(preloadDialogs, 2000)
}

void start()

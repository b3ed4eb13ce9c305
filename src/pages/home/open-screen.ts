import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { advertisementinfo, type Advert } from '@/api/adverts'
import { attempt } from '@/api/errors'
import { unwrap } from '@/api/request'
import { isBottomTabBar } from '@/app/cart-badge'
import { hideTabBar, onShow, onUnload, topPage, usePage } from '@/platform/pages'
import { shieldTaps } from '@/platform/taps'
import { globalData } from '@/store/global-data'
import { isShowAdvert } from '@/utils/advert'

const SECOND = 1000
/** The default length in seconds. */
const LENGTH = 3
/** While the page waits for the advert it can't be scrolled, so an advert that takes longer than this is dropped. */
const TIMEOUT = 3 * SECOND

/** Resolves once the picture of an advert that may show is there, too. Without it, it would be a blank screen. */
async function fetchAdvert() {
  const advert = await attempt(unwrap(advertisementinfo({ bigClass: 'OPEN_ADV' })))
  if (
    !advert?.imgUrl ||
    !isShowAdvert(advert.intervalTime, advert.intervalNumber, 'screen', { isAhead: true })
  )
    return advert
  const picture = Object.assign(new Image(), { src: advert.imgUrl })
  const isLost = await picture.decode().then(
    () => false,
    () => !picture.naturalWidth,
  )
  return isLost ? undefined : advert
}
let ahead: ReturnType<typeof fetchAdvert> | undefined

/** Requests the advert while the launch screen still shows, so that the home tab doesn't show before it. */
export const fetchOpenScreenAhead = () => (globalData.showOpenScreen ? (ahead = fetchAdvert()) : undefined)

/** The advert that covers the home tab for some seconds, once after a launch. */
export function useOpenScreen() {
  /** The advert may still come, or shows. */
  const showScreen = computed(() => globalData.showOpenScreen)
  /** The advert while it shows. */
  const openScreen = shallowRef<Advert>()
  /** Its length in seconds, and how many of them are left. */
  const showMinutes = ref(-1)
  const times = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined

  function handleSkip() {
    clearInterval(timer)
    globalData.showOpenScreen = false
    if (openScreen.value) void nextTick(isBottomTabBar)
    openScreen.value = undefined
  }

  /** A finger may just come down to skip it, so that corner takes no taps for a moment. The rest can be scrolled at once. */
  function end() {
    if (topPage.value === page) shieldTaps(400, '80% 0 0 75%')
    handleSkip()
  }

  async function advertisement() {
    timer = setTimeout(handleSkip, TIMEOUT)
    const coming = ahead ?? fetchAdvert()
    ahead = undefined
    const advert = await coming
    if (!showScreen.value) return
    // Whoever has opened another page meanwhile would not see it.
    if (topPage.value !== page) return handleSkip()
    if (!advert?.imgUrl || !isShowAdvert(advert.intervalTime, advert.intervalNumber)) return handleSkip()

    const length = parseInt(String(advert.showMinutes))
    times.value = showMinutes.value = (length >= 0 ? length : LENGTH) + 1
    // A late advert covers home, and a tap that was meant for what stood there opens nothing.
    shieldTaps()
    openScreen.value = advert
    globalData.tabBarHide++
    hideTabBar()
    clearTimeout(timer)
    timer = setInterval(() => (times.value <= 1 ? end() : times.value--), SECOND)
  }

  // On an iPhone the tab may open before the launch has begun, because that waits for the network.
  watch(showScreen, (isDue) => isDue && void advertisement(), { immediate: true })

  let isFirst = true
  onShow(() => {
    if (!isFirst) handleSkip()
    isFirst = false
  })
  onUnload(handleSkip)
  // While the advert shows, the tab bar is hidden. If another tab opens, the advert ends, as that needs the bar.
  const page = usePage()
  watch([topPage, showScreen], ([top]) => top !== page && top?.settings.tab !== undefined && handleSkip())

  return { showScreen, openScreen, showMinutes, times, handleSkip }
}

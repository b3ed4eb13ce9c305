import { senTrack } from '@/analytics/track'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { getHomePop, type RainPop } from '@/api/pop-ups'
import { isLogin } from '@/app/session'
import { loadForTap } from '@/platform/dialogs'
import { store } from '@/store/store'
import { noMultipleClicks } from '@/utils/timing'
import type { PopupQueue } from './popup-queue'

/** Resolves with `undefined` when the request fails. */
async function fetchRain() {
  const response = await attempt(getHomePop())
  return succeeded(response) ? response : undefined
}

function reportExposure({ redPacketRainInfo: rain }: RainPop) {
  if (!rain?.id) return
  senTrack('ActivityGuidePopExposure', {
    page_name: '首页',
    activity_id: rain.id,
    activity_name: rain.name,
    activity_type_first: '营销活动',
    activity_type_second: '首页红包雨',
  })
}

/** The red-packet rain: it pops up when the user may play, and whenever they ask for it. */
export function useRedPacket({ addPopup }: PopupQueue) {
  let redPacketLoaded = false
  let redPacketLoading = false

  function offer(rain: RainPop, { askedFor = false } = {}) {
    redPacketLoaded = true
    if (askedFor || rain.isPop) addPopup('redPacket', rain, { id: rain.redPacketRainInfo?.id, askedFor })
  }

  async function preload() {
    if (redPacketLoaded || redPacketLoading) return
    redPacketLoading = true
    const rain = (await fetchRain())?.data
    redPacketLoading = false
    if (!rain) return
    offer(rain)
    reportExposure(rain)
  }

  async function getRedPacketDialog(askedFor: boolean) {
    await preload()
    const rain = ((await fetchRain()) ?? (await fetchRain()))?.data
    if (rain) offer(rain, { askedFor })
  }

  /** The user has asked for the game, so they are told if its file fails to load. */
  async function handleShowRedpackage() {
    // The dialog doesn't show before the first sign-in.
    if (!store.isSession && !isLogin(true)) return
    const file = await loadForTap(import('@/components/games/rain/DivRedPacketDialog.vue'))
    if (file) await getRedPacketDialog(true)
  }
  const lookAgain = () => getRedPacketDialog(false)

  return {
    preload,
    handleShowRedpackage: () => noMultipleClicks(handleShowRedpackage, undefined),
    lookAgain: () => noMultipleClicks(lookAgain, undefined),
  }
}

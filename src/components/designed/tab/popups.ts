import { onMounted, onScopeDispose, ref, watch } from 'vue'
import { getSeckillhallProductList } from '@/api/campaigns'
import { getBirthDayDialogInfo } from '@/api/customers'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import { distributionUserInitialLogin, getCouponnum } from '@/api/pop-ups'
import type { PageSettings } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import { manifest } from '@/config/manifest'
import { afterFirstPictures } from '@/platform/first-pictures'
import { navigateTo, topPage, usePage } from '@/platform/pages'
import { EventBus, useEvent } from '@/store/event-bus'
import { globalData } from '@/store/global-data'
import { getUserInfo } from '@/store/user'
import { isOn, listOf, numberOf } from '@/utils/values'
import type { LoadHooks } from '../design'
import { isMember, newCustomerOffer, offersAdvert } from '../offers'
import { usePopupQueue } from './popup-queue'
import { useRedPacket } from './red-packet'

interface Host {
  isHome: boolean
  settings: () => PageSettings | undefined
  dialogIsShowing: () => boolean
}

const SECKILL_AFTER = 500
/** The dialog needs at least this many goods. */
const SECKILL_GOODS = 3

/** The triggers of a designed tab's pop-ups. */
export function useTabPopups({ isHome, settings, dialogIsShowing }: Host) {
  const page = usePage()
  const queue = usePopupQueue()
  const { addPopup, withdrawPopup, isClosed, reopen } = queue
  const redPacket = useRedPacket(queue)
  let newCustomerLotteryId: Id | undefined
  /** The designed page whose advert is up or waits, and whether that counts as shown. */
  let advertPage: Id | undefined
  const isCounted = ref(false)
  let couponNum = 0
  let couponOffers = 0
  let seckillTimer: ReturnType<typeof setTimeout> | undefined

  /** There is one lottery at a time: a new customer's own before the page's. */
  function offerLottery() {
    // Whoever has drawn is offered no other, but must still find what they won.
    if (queue.currentPopup.value === 'lottery') return
    const { lottery } = settings() ?? {}
    const id = newCustomerLotteryId || (isOn(lottery?.isShow) ? lottery?.lotteryId : undefined)
    if (id) addPopup('lottery', id, { id })
    else withdrawPopup('lottery')
  }

  async function checkNewCustomer() {
    const offer = await newCustomerOffer(settings())
    if (!offer) return
    if (offer.goods) addPopup('newcustomer', offer.goods, { id: offer.goods.id })
    else withdrawPopup('newcustomer')
    newCustomerLotteryId = offer.lotteryId
    offerLottery()
  }

  async function checkCoupons() {
    const response = await attempt(getCouponnum({ type: 1 }))
    if (!succeeded(response)) return
    const before = couponNum
    couponNum = numberOf(response.data)
    // More coupons are another offer, also to a user who has closed the last count. Fewer are not: one was used.
    if (couponNum > before) couponOffers++
    if (couponNum > 0) addPopup('couponnum', couponNum, { id: `${getUserInfo()?.id} ${couponOffers}` })
  }

  async function checkDistribution() {
    const response = await attempt(distributionUserInitialLogin())
    if (succeeded(response) && isOn(response.data?.isShow)) addPopup('distribution')
  }

  /** A birthday gift takes the advert's place. */
  async function checkBirthday(custId: Id, pageId: Id) {
    const response = await attempt(getBirthDayDialogInfo({ channel: 'QINGHE', custId }))
    if (succeeded(response) && numberOf(response.data?.totalAmount)) addPopup('birthday', response.data)
    else dealShowDialog(pageId)
  }

  function dealShowDialog(pageId: Id) {
    const id = JSON.stringify(settings()?.swiperList)
    const mayShow = dialogIsShowing() && !isClosed('advert', id)
    // One that is up or waits is not counted again by another load of its page, and goes when the tab shows another page.
    const stays = queue.popupQueue.has('advert') && advertPage === pageId
    advertPage = pageId
    isCounted.value &&= stays
    if (stays || offersAdvert(pageId, settings(), mayShow, true)) addPopup('advert', settings(), { id })
    else withdrawPopup('advert')
  }

  async function checkSeckill() {
    const response = await attempt(getSeckillhallProductList())
    if (!succeeded(response)) return
    const hall = listOf(response.data).find(({ listSeckillInfo }) => listSeckillInfo?.length)
    if (listOf(hall?.listSeckillInfo).length < SECKILL_GOODS) return
    seckillTimer = setTimeout(() => addPopup('seckill', hall), SECKILL_AFTER)
  }

  const hooks: LoadHooks = {
    async arrived() {
      await checkNewCustomer()
      offerLottery()
      if (isMember()) await checkCoupons()
    },
    ended(pageId) {
      const custId = getUserInfo()?.erpCid
      if (!isHome || !custId) return dealShowDialog(pageId)
      void checkDistribution()
      void checkBirthday(custId, pageId)
    },
  }

  // These events reach every tab that has been opened, but only the one on top may react.
  const isOnTop = () => page === topPage.value
  const isHomeOnTop = () => isOnTop() && page.route === manifest.entryPage

  // Beneath another page or the open-screen advert, or while it waits for another pop-up, nobody has seen the advert yet.
  const isUncovered = () => isOnTop() && !globalData.showOpenScreen
  watch(
    () => !isCounted.value && queue.currentPopup.value === 'advert' && isUncovered(),
    (isSeen) => {
      if (isSeen) isCounted.value = offersAdvert(advertPage!, settings(), true)
    },
  )

  useEvent(EventBus, 'refreshNewCustomerDialog', async () => {
    if (!isMember() || !isOnTop()) return
    await checkNewCustomer()
    if (isHomeOnTop()) redPacket.lookAgain()
  })
  // Home looks for the rain again when it shows.
  useEvent(EventBus, 'wantsRain', () => reopen('redPacket'))
  useEvent(EventBus, 'dialog:showNortheastActivity', () => {
    if (isHomeOnTop()) navigateTo('/pages/activity/audio-game/index')
  })

  onMounted(() =>
    afterFirstPictures(() => {
      if (isHome) void checkSeckill()
      void redPacket.preload()
    }),
  )
  onScopeDispose(() => clearTimeout(seckillTimer))

  return {
    queue,
    hooks,
    handleShowRedpackage: redPacket.handleShowRedpackage,
    openRulePopup: (value: unknown) => addPopup('rule', value, { askedFor: true }),
  }
}

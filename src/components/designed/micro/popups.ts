import { computed, reactive, shallowRef } from 'vue'
import { getRedPacketPop } from '@/api/activities'
import { attempt } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { NewCustomerPop } from '@/api/pop-ups'
import type { PageSettings } from '@/api/records/design'
import type { Id } from '@/api/records/result'
import { topPage, usePage } from '@/platform/pages'
import { $EventBus, EventBus, useEvent } from '@/store/event-bus'
import { isOn } from '@/utils/values'
import type { LoadHooks } from '../design'
import { newCustomerOffer, offersAdvert } from '../offers'

/** The type of a goods group's activity that comes with a lottery. */
const LOTTERY = 2

/** The pop-ups of a micro-page: each comes by itself, and stays away once it is closed. */
export function useMicroPopups(settings: () => PageSettings | undefined) {
  const page = usePage()
  const closed = reactive(new Set<'advert' | 'newcustomer' | 'lottery'>())

  const isAdvertOffered = shallowRef(false)
  const newCustomerData = shallowRef<NewCustomerPop>()
  const showRuleData = shallowRef<object>()

  /** The lotteries by their source, so that each source withdraws only its own. */
  const lotteries = reactive(new Map<'newcustomer' | 'redPacket', Id>())
  const hasOwnLottery = shallowRef(false)

  function raiseLottery(by: 'newcustomer' | 'redPacket', id: Id | undefined) {
    lotteries.delete(by)
    if (id) lotteries.set(by, id)
  }

  async function checkNewCustomer() {
    const offer = await newCustomerOffer(settings())
    if (!offer) return
    newCustomerData.value = offer.goods
    raiseLottery('newcustomer', offer.lotteryId)
  }

  const hooks: LoadHooks = {
    async arrived() {
      await checkNewCustomer()
      hasOwnLottery.value = isOn(settings()?.lottery?.isShow)
    },
    ended(id) {
      isAdvertOffered.value ||= offersAdvert(id, settings(), !closed.has('advert'))
    },
  }

  // The event reaches all open pages, but only the one on top may react.
  useEvent(EventBus, 'refreshNewCustomerDialog', () => {
    if (page === topPage.value) void checkNewCustomer()
  })
  useEvent($EventBus, 'handleNyRedPacket', async (activityType: Id, from) => {
    if (from !== page || Number(activityType) !== LOTTERY) return
    const response = await attempt(getRedPacketPop())
    const packet = succeeded(response) ? response.data : undefined
    if (Number(packet?.isRafflePop) === 1) raiseLottery('redPacket', packet?.actId)
  })

  return {
    hooks,
    closed,
    newCustomerData,
    showRuleData,
    showDialog: computed(() => isAdvertOffered.value && !closed.has('advert')),
    showNewcustomerDialog: computed(() => newCustomerData.value !== undefined && !closed.has('newcustomer')),
    showLotteryDialog: computed(() => (lotteries.size > 0 || hasOwnLottery.value) && !closed.has('lottery')),
    /** The lottery that was raised last; without one, the page's own. */
    lotteryId: computed(() => [...lotteries.values()].at(-1) ?? settings()?.lottery?.lotteryId),
  }
}

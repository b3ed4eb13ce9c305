import { shallowReactive, shallowRef, watch } from 'vue'
import type { Id } from '@/api/records/result'
import { store } from '@/store/store'
import type { DialogName } from '../dialogs'

interface Offer {
  /** Tells it from other offers of the same kind, where there can be several. */
  id?: Id
  /** The user has asked for it, so it shows even if they have closed it before. */
  askedFor?: boolean
}

interface PopupConfig {
  /** When several wait, the highest priority shows next. */
  priority: number
  dialog: DialogName
  /** The store flag that must be set before it shows. */
  guard?: 'isSession' | 'isLogin'
  /** The prop that takes its data; `value` unless named. */
  prop?: string
  /** The listener of the event by which it closes; `onClose` unless named. */
  closes?: string
}

// prettier-ignore
const POPUPS = {
  newcustomer: { priority: 12, dialog: 'divNewCostomerDialog', guard: 'isSession', prop: 'newCustomerData' },
  rule: { priority: 11, dialog: 'divRuleDialog', prop: 'setData', closes: 'onCloseRulePopup' },
  birthday: { priority: 10, dialog: 'divBirthdayDialog', guard: 'isLogin' },
  redPacket: { priority: 9, dialog: 'divRedPacketDialog', guard: 'isSession' },
  seckill: { priority: 8, dialog: 'divSeckillDialog', guard: 'isSession' },
  lottery: { priority: 7, dialog: 'PopLottery', guard: 'isSession', prop: 'lotteryId' },
  couponnum: { priority: 6, dialog: 'divCouponnumDialog', guard: 'isLogin' },
  advert: { priority: 5, dialog: 'divAdvertDialog' },
  distribution: { priority: 2, dialog: 'divDistributionDialog', guard: 'isSession' },
} satisfies Record<string, PopupConfig>

export type PopupName = keyof typeof POPUPS

export const getPopupConfig = (name: PopupName): PopupConfig => POPUPS[name]

function mayShow(name: PopupName) {
  const { guard } = getPopupConfig(name)
  return !guard || store[guard]
}

/**
 * Shows one pop-up at a time. The first one shows at once and is never replaced; the others wait, ordered by priority.
 * An offer that the user has closed doesn't come back by itself. Another offer of the same kind may still show, since a
 * tab can stay open for days.
 */
export function usePopupQueue() {
  /** The data of the pop-up on screen and of those that wait. */
  const popupQueue = shallowReactive(new Map<PopupName, unknown>())
  const currentPopup = shallowRef<PopupName>()
  const ids = new Map<PopupName, Id | undefined>()
  const closed = new Set<string>()
  const offerOf = (name: PopupName, id?: Id) => `${name} ${id ?? ''}`

  function showNextPopup() {
    const current = currentPopup.value
    if (current && popupQueue.has(current) && mayShow(current)) return
    const byPriority = [...popupQueue.keys()].sort((a, b) => POPUPS[b].priority - POPUPS[a].priority)
    currentPopup.value = byPriority.find(mayShow)
  }

  /** Queues a pop-up, or gives one that waits or shows new data. */
  function addPopup(name: PopupName, data?: unknown, { id, askedFor }: Offer = {}) {
    if (closed.has(offerOf(name, id)) && !askedFor) return
    popupQueue.set(name, data)
    ids.set(name, id)
    showNextPopup()
  }

  /** Removes a pop-up that is no longer offered. */
  function withdrawPopup(name: PopupName) {
    popupQueue.delete(name)
    showNextPopup()
  }

  function closePopup(name: PopupName) {
    closed.add(offerOf(name, ids.get(name)))
    withdrawPopup(name)
  }

  watch(() => [store.isSession, store.isLogin], showNextPopup)

  return {
    popupQueue,
    currentPopup,
    isClosed: (name: PopupName, id?: Id) => closed.has(offerOf(name, id)),
    addPopup,
    withdrawPopup,
    closePopup,
    /** Lets closed offers of this kind come back. */
    reopen: (name: PopupName) => closed.forEach((offer) => offer.startsWith(name) && closed.delete(offer)),
  }
}

export type PopupQueue = ReturnType<typeof usePopupQueue>

import { priceCards, type CardOrderLine, type CardPreOrder, type CardType } from '@/api/card-faces'
import { attempt } from '@/api/errors'
import type { Amount, Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { askStanding } from '@/app/payments/businesses'
import { askForRealName } from '@/components/checkout/submit'
import { keepDraft } from '@/composables/drafts'
import { useNavigation } from '@/composables/navigation'
import { showToast } from '@/platform/dialogs'
import { onShow, onUnload } from '@/platform/pages'
import { handOvers } from '@/store/hand-overs'
import { targets } from '@/store/targets'
import { isUserLogin } from '@/utils/login'
import { isOn } from '@/utils/values'
import { confirmOrder } from './links'

/** The `orderType` of these orders. */
export const ORDER_TYPE = 7

/** The data that the page for choosing gifts passes to the order confirmation. */
export interface DiyOrderGenerate {
  orders: CardOrderLine[]
  orderKey: string
  orderGenerateData: CardPreOrder
  /** The face's picture. */
  imageUrl: string
  /** The value of one physical card. */
  diyAllPrice?: Amount
  /** The order that was placed for it. */
  placed?: Id
}

/** Forget one when it is paid. */
export const diyOrders = handOvers<DiyOrderGenerate>('card order')

interface Choice {
  orders: CardOrderLine[]
  imageUrl: string
  faceValue?: Amount
}

/**
 * For a page that chooses gifts. The returned function asks for the price, and opens the order confirmation unless the
 * buyer must pass real-name authentication first. When that is paid, `empty` resets the choice.
 */
export function usePreOrder(diyType: CardType, empty: () => unknown) {
  const { isOnTop } = useNavigation()
  let order: string | undefined
  keepDraft(
    'order',
    () => order,
    (name) => (order = name),
    { overLinks: true },
  )
  function emptyIfPaid() {
    // Once the sign-in has run out, none of the member's orders is found.
    if (!order || !isUserLogin() || diyOrders.read(order)) return
    order = undefined
    empty()
  }
  /** The order may have been paid from the order list, or while the phone had reloaded the app. */
  async function askIfPaid() {
    const name = order
    const { placed } = diyOrders.read(name) ?? {}
    const standing = placed && (await attempt(askStanding(targets.order(placed))))
    if (typeof standing === 'object') diyOrders.forget(name)
    emptyIfPaid()
  }
  onShow(askIfPaid)
  // A link may close the page before it shows again. What was chosen there is kept then.
  onUnload(emptyIfPaid)

  return async ({ orders, imageUrl, faceValue }: Choice) => {
    if (!imageUrl) return void showToast('请先选择卡面')
    const priced = await unwrap(
      priceCards({
        distributionMode: faceValue === undefined ? -1 : 0,
        orderType: ORDER_TYPE,
        paymentPursePrice: '-1',
        singleSpuList: orders,
        diyCardPrice: faceValue,
        diyCardUrl: imageUrl,
      }),
    )
    if (!priced || !isOnTop()) return
    if (isOn(priced.needUserCertified)) return askForRealName(priced)
    order = diyOrders.add({
      orders,
      orderKey: priced.orderKey,
      orderGenerateData: priced,
      imageUrl,
      diyAllPrice: faceValue,
    })
    confirmOrder(diyType, order)
  }
}

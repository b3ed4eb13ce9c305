import type { CardOrderLine, CardPreOrder, CardType } from '@/api/card-faces'
import { getOrderGenerate as priceOrder } from '@/api/orders'
import type { Amount } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { askForRealName } from '@/components/checkout/submit'
import { showToast } from '@/platform/dialogs'
import { onHide, onShow } from '@/platform/pages'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { isOn } from '@/utils/values'
import { confirmOrder } from './links'

const KEY = 'diyOrderGenerate'
/** The business of these orders. */
export const ORDER_TYPE = 7

/** What the choice of gifts hands to the order confirmation. */
export interface DiyOrderGenerate {
  orders: CardOrderLine[]
  orderKey: string
  orderGenerateData: CardPreOrder
  /** The face's picture. */
  imageUrl: string
  /** The value of one physical card. */
  diyAllPrice?: Amount
}

/** Storage guarantees no field. */
export const readDiyOrder = () => readStorage(KEY)
/** Call it once the order is paid. */
export const forgetDiyOrder = () => removeStorage(KEY)

/** For a page that chooses gifts: empties the choice when the user comes back after it was paid. */
export function emptyWhenPaid(empty: () => unknown) {
  let wasHandedOver = false
  onHide(() => (wasHandedOver = readDiyOrder() !== undefined))
  onShow(() => wasHandedOver && !readDiyOrder() && empty())
}

interface Choice {
  orders: CardOrderLine[]
  imageUrl: string
  faceValue?: Amount
}

/** Has the choice priced, and goes on to confirm the order unless the buyer must prove his name first. */
export async function preOrder(
  { orders, imageUrl, faceValue }: Choice,
  diyType: CardType,
  isOnTop: () => boolean,
) {
  if (!imageUrl) return void showToast('请先选择卡面')
  const priced = await unwrap(
    priceOrder<CardPreOrder | null>({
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
  const record: DiyOrderGenerate = {
    orders,
    orderKey: priced.orderKey,
    orderGenerateData: priced,
    imageUrl,
    diyAllPrice: faceValue,
  }
  writeStorage(KEY, record)
  confirmOrder(diyType)
}

import type { RefundItem } from '@/api/records/order'
import { difference, sumOf } from '@/utils/money'
import { numberOf } from '@/utils/values'
import { hasAfterSale } from '../../orders'
import { canWithdraw } from '../refunds'

export const FREIGHT = '4'

export const REFUND_TYPES = [
  { label: '退款', value: '1' },
  { label: '退货退款', value: '2' },
  { label: '退运费', value: FREIGHT },
]

/** The reason that the buyer types. */
export const OTHER = '其他'

export const refundList = [
  '多拍，错拍，不想要',
  '不喜欢，效果不好',
  '材质，面料与商品描述不符',
  '大小尺寸与商品描述不符',
  '颜色，款式，图案与描述不符',
  '质量问题',
  '做工粗糙，有瑕疵',
  '功能故障',
  '收到商品少件（含少配件）',
  '商品破损或污渍',
  '商家发错货',
  OTHER,
]

export interface RefundForm {
  type: string
  /** The chosen row of `refundList`. */
  reason: string
  /** What was typed for the reason "其他", and in the box of a freight refund. */
  ownText: string
  freightText: string
}

/** The reason that is posted: always the one that the form shows. */
export function reasonOf({ type, reason, ownText, freightText }: RefundForm) {
  if (reason === OTHER) return ownText.trim()
  return (type === FREIGHT && freightText.trim()) || reason
}

export function totalsOf(items: RefundItem[], type: string) {
  const total = (
    field:
      'freightPrice' | 'marginPrice' | 'paymentPoints' | 'marginQuantity' | 'refundPrice' | 'refundQuantity',
  ) => sumOf(...items.map((item) => item[field]))
  return {
    amount: total(type === FREIGHT ? 'freightPrice' : 'marginPrice'),
    points: total('paymentPoints'),
    quantity: total('marginQuantity'),
    refundedAmount: total('refundPrice'),
    refundedQuantity: total('refundQuantity'),
  }
}

/** An item has no case any more once a refund of its freight was withdrawn, but its goods may have been refunded before. */
const isUntouched = (item: RefundItem) => !hasAfterSale(item) && !numberOf(item.refundQuantity)

/** The seller may have given back a part of the money for all pieces. */
const hasLeft = ({ marginQuantity, marginPrice }: RefundItem) =>
  numberOf(marginQuantity) > 0 || numberOf(marginPrice) > 0

/** A running refund would make the server refuse the whole application. */
const isOpen = (item: RefundItem) => !canWithdraw(item) && (isUntouched(item) || hasLeft(item))

/** Several items may name the same freight, which is refunded with one of them. */
function withFreightLeft(found: RefundItem[]) {
  const item = found.find(({ freightPrice }) => numberOf(freightPrice) > 0)
  const paid = sumOf(item?.freightPrice, ...found.map(({ paymentPrice }) => paymentPrice))
  const refunded = sumOf(...found.map(({ refundPrice }) => refundPrice))
  return item && difference(paid, refunded) > 0 ? [item] : []
}

/** The items of which something is left to refund. If that is the freight alone, it is applied for with one of them. */
export function openOf(found: RefundItem[]) {
  const open = found.filter(isOpen)
  return open.length || found.some(canWithdraw) ? open : withFreightLeft(found)
}

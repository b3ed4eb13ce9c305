import type { Units } from '@/api/records/blocks'
import type { Amount } from '@/api/records/result'
import { accMul } from '@/utils/money'

/** The look and the lines of the rule notice. */
export interface RuleLook {
  borderColorRule?: string
  textSizeRule?: Units
  textColorRule?: string
  /** The button's width. */
  btnWeightRule?: Units
  btnHeightRule?: Units
  btnColorRule?: string
  contentRule?: string
  contentRule2?: string
  contentRule3?: string
  contentRule4?: string
}

export interface GiftCoupon {
  couponName?: string
  amount?: Amount
  useType?: string
  groupId?: string
}

/** What one order earns. */
export interface GiftStage {
  name?: string
  /** The length of the progress bar's fill while this stage is current. */
  width?: Units
  condAmount?: Amount
  details?: GiftCoupon[]
}

type TextLook<Name extends string> = Partial<
  Record<`${Name}Size` | `${Name}Height`, Units> & Record<`${Name}Color`, string>
>

export type TextName = 'title' | 'subTitle' | 'symbol' | 'price' | 'name'

export interface NewPersonValue extends RuleLook, TextLook<TextName> {
  title?: string
  subTitle?: string
  borderColor?: string
  titleBg?: string
  /** Above a coupon's name, and above its threshold. */
  nameMargin?: Units
  nameMargin2?: Units
  /** Behind a coupon, over one of a reached stage, and between two stages. */
  ticketBg?: string
  noTicketBg?: string
  divideBg?: string
  /** The progress bar: its width, its colour and that of its fill, and the marks of open and of reached stages. */
  giveWidth?: Units
  bigProBgColor?: string
  miniProBgColor?: string
  markBg?: string
  noMarkBg?: string
  /** The key of the customer tag that holds the member's progress. */
  billno?: string
  giveList?: GiftStage[]
}

const DISCOUNT = '04'

export function giftFace({ amount, useType, groupId }: GiftCoupon) {
  if (groupId === '01') return { figure: amount }
  if (groupId !== 'A' && useType === DISCOUNT) return { figure: accMul(amount, 10), unit: '折' }
  return { sign: '￥', figure: amount }
}

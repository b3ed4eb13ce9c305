import type { Amount, Id } from './result'

/** The settings of the one payment password. */
export interface PaymentPassword {
  /** "0": there is none yet. */
  isActive?: string | number
  /** "1": payments up to `passwordlessAmount` need no password. */
  isPasswordless?: string | number
  passwordlessAmount?: Amount
  /** Receives the SMS codes. */
  phone?: string
  /** The shop that sells gift cards. */
  shopId?: Id
}

export interface GiftCardItem {
  cardNo: string
  /** Code and name of the card's type. */
  cdtNo?: string
  cdtName?: string
  imgUrl?: string
  sharePic?: string
  faceValue?: Amount
  balance?: Amount
  minDate?: string
  maxDate?: string
  scope?: string
}

export interface GiftCardSummary {
  /** The balance of all usable cards. */
  validAmt?: Amount
  totCnt?: Amount
  validCnt?: Amount
  invalidCnt?: Amount
}

/** One movement on a card. */
export interface GiftCardRecord {
  cardNo: string
  channel?: string
  billNo?: string
  occurDate?: string
  statusDesc?: string
  /** Negative for money taken from the card. */
  amount?: Amount
  /** The balance afterwards. */
  cdlYe?: Amount
}

export type GiftCardBillLine = Pick<GiftCardRecord, 'cardNo' | 'statusDesc' | 'amount' | 'cdlYe'> & {
  cardName?: string
}

/** One payment, with a line for each card that took part. */
export interface GiftCardBill {
  orderNo?: string
  transactionDate?: string
  icon?: string
  shopName?: string
  orderDesc?: string
  transactionAmount?: Amount
  bills?: GiftCardBillLine[] | null
}

export interface PayCodeInfo {
  /** The text that the till scans. */
  orcode?: string
  /** The balance behind the code. */
  oye?: Amount
  /** Only in the code of one card. */
  cardName?: string
  /** Only in the code of all cards: their number. */
  num?: number
}

export interface RedPackageInfo {
  redPackNum?: Amount
  /** Its value in yuan. */
  redPackPrice?: Amount
  redPackCardNo?: string
}

/** The content of a "GIFTCARD" payment notice. */
export interface GiftPayment {
  trans?: string
  amount?: Amount
  term?: string
  orderId?: Id
  orderDate?: string
}

export interface GiftTransferItem {
  id?: Id
  name?: string
  picUrl?: string
  faceValue?: Amount
  status?: string
  receiveNickName?: string
  receiveHeadImgUrl?: string
  updateTime?: string
  imgUrl?: string
}

/** Cards on their way from one giver to one receiver. */
export interface GiftTransferRecord {
  id: Id
  /** "0" pending, "1" received, "2" sent back, "3" withdrawn, "4" timed out. */
  status?: string | number
  /** Who is looking: "1" the giver, "2" the receiver, "3" anyone else. Not in lists. */
  userStatus?: string | number
  /** The giver's. */
  nickName?: string
  headimgUrl?: string
  userPhone?: string
  receiveUserName?: string
  receivePhone?: string
  wishWord?: string
  totalFaceValue?: Amount
  quantity?: Amount
  /** Seconds left before a pending transfer goes back. */
  timestamp?: Amount
  createTime?: string
  updateTime?: string
  isGiveSelf?: string
  diyCardUrl?: string
  listUserGiftCardTransferItem?: GiftTransferItem[] | null
}

import type { ServerTabItem } from '@/api/content'
import type { MemberProfile } from '@/api/customers'
import type { ParkingOrder } from '@/api/parking'
import type { PaymentPassword } from '@/api/records/gift-card'
import type { ApiResult } from '@/api/records/result'
import type { WaterTemplate } from '@/api/records/water-tree'
import type { PurseAccount } from '@/api/wallet'
import type { StoredHandOver } from '@/components/checkout/hand-over'
import type { OrderedInvoice } from '@/components/checkout/ordered-invoice'
import type { Student } from '@/components/checkout/remarks'
import type { WonDraw } from '@/components/games/won-draws'
import type { SentStep } from './steps'
import type { Target } from './targets'
import type { UserInfo } from './user'

/** Whose a record is. This decides when it is removed. */
export type Owner =
  /** It stays, whoever uses the phone. */
  | 'phone'
  /** It is removed when the user signs out or the sign-in expires. */
  | 'user'
  /** It stays when a sign-in expires, so that the same user can go on where they were. The next user never sees it. */
  | 'returning user'

/** `value` only carries the type. */
const record = <Value>(owner: Owner): { owner: Owner; value?: Value } => ({ owner })

/** Everything that the app stores on the phone. Phones hold these keys, so a key never changes. */
export const STORED_RECORDS = {
  // The installation
  device_id: record<string>('phone'),
  push_status: record<boolean>('phone'),
  /** When the open-screen advert was shown, in ms. Each designed page has such a record too, with its id for `screen`. */
  'advert-shown-screen': record<number[]>('phone'),
  image_cache: record<{ imgUrl?: string; localImgUrl?: string }>('phone'),

  // The user. A guest's record is a text.
  user_info: record<UserInfo | string>('user'),
  third_session: record<string>('user'),
  /** The id of the user whose sign-in expired. */
  expired_user_id: record<UserInfo['id']>('returning user'),

  // Where a new customer came from
  newUser: record<string>('phone'),
  cabinetGroup: record<string>('phone'),
  scene_code: record<string>('phone'),

  // Tabs and categories
  tabBar: record<ServerTabItem[]>('phone'),
  'tab-selectPoi': record<string>('phone'),
  'param-goods-category-index': record<number>('phone'),

  /** Requests whose outcome is unknown, such as an order without a response. See `steps.ts`. */
  stepsOnTheirWay: record<Record<Target, SentStep>>('returning user'),

  // Search
  searchHistory: record<{ name?: unknown }[]>('returning user'),
  searchPlaceholderText: record<string>('returning user'),
  searchPlaceholderRequestid: record<string>('phone'),

  // Checkout
  /** The newest purchase, with the `userId` of the member who may read it. `hand-over.ts` has them all. */
  'param-orderConfirm': record<StoredHandOver>('phone'),
  school_user_info: record<Student>('user'),

  // Orders and their invoices
  searchMyOrderList: record<{ name?: string }[]>('user'),
  orderedInvoice: record<OrderedInvoice[]>('returning user'),

  // Gift cards and pay codes
  paypaymentuserpassword: record<PaymentPassword>('user'),
  isPassword: record<boolean>('phone'),
  /** Digests of the activation ids of the gift cards that were bound here. */
  boundGiftCards: record<string[]>('returning user'),
  /** Digests of the short-video vouchers that were exchanged here. */
  exchangedVouchers: record<string[]>('returning user'),
  giftPayNotifyContent: record<string>('user'),
  qrPayNotifyContent: record<string>('user'),

  /** Fields of the member profile that were saved, but may not have earned their benefits yet. */
  unclaimedBenefits: record<{ fields: (keyof MemberProfile)[]; mayBeClaimed?: boolean }>('returning user'),

  // Wallet
  Account: record<PurseAccount>('user'),

  // Power banks
  /** Whether orders of power banks name their deposit as paid before it is. It then proves nothing. */
  namesUnpaidDeposits: record<boolean>('phone'),

  // Parking
  parkFee: record<{ plateNo: string; response: ApiResult<ParkingOrder | null> }>('user'),
  /** An order as a JSON text. */
  openEtc: record<string>('user'),

  // Games
  /** Chances of a lottery that the player has neither used nor given up. */
  wonDraws: record<WonDraw[]>('returning user'),
  waterTemplate: record<WaterTemplate>('phone'),
  /** HTML of the task whose guidance was opened last. */
  taskGuidance: record<string>('phone'),
}

export type RecordKey = keyof typeof STORED_RECORDS
export type StoredRecord<Key extends RecordKey> = NonNullable<(typeof STORED_RECORDS)[Key]['value']>

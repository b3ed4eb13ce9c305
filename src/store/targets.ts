import type { Id } from '@/api/records/result'

declare const isTarget: unique symbol

/**
 * What a step is done to. Steps on the same target exclude each other, on all pages. A target whose name begins with
 * another one's belongs to it: a step on the whole concerns each part, and the other way round.
 */
export type Target = string & { readonly [isTarget]: true }

const one = (name: string) => name as Target

/** A record of the kind that `whole` names. */
export const partOf = (whole: Target, id: unknown) => one(`${whole} ${String(id)}`)

/** `several('order')(9301)` is one record of a kind, `several('order').all` are all of them. */
const several = (kind: string) =>
  Object.assign((id: Id | null | undefined) => partOf(one(kind), id), { all: one(kind) })

/** Everything that steps are done to. The names are stored on phones. */
export const targets = {
  // Buying goods
  /** Buying what the id names: goods that are bought at once by their own id, anything else by its request. */
  purchase: several('new-order'),
  order: several('order'),
  /** An order that a friend pays, as "purchase:order". */
  friendsOrder: several('purchase'),
  /** Putting the goods of an order into the cart again. */
  cartAgain: several('cart-again'),
  followUpAppraisal: several('follow-up'),
  bargain: several('bargain'),

  // Coupons
  mallCoupon: several('coupon'),
  /** An activity that gives store coupons. */
  couponEvent: several('coupon-event'),
  /** Buying from such an activity, for money or points. */
  couponPurchase: several('coupon-purchase'),
  couponOrder: several('coupon-order'),
  /** A coupon order that is paid by a link to it, also by somebody else. */
  linkedCouponOrder: several('linked-coupon-order'),
  /** A printed coupon, by the digest of its number. */
  couponActivation: several('coupon-activation'),
  storeCoupon: several('store-coupon'),
  /** Giving a store coupon away, by the digest of its number; `all` packs several. */
  couponGiving: several('coupon-giving'),
  couponPresent: several('coupon-present'),
  /** A voucher of the short-video platform, by the digest of its code. */
  voucher: several('voucher'),

  // Gift cards
  /** A gift card that is bound, by the digest of its activation id. */
  giftCard: several('gift-card'),
  /** Gift cards that are given together, by the digest of their numbers. */
  givenCards: several('gift-cards'),
  giftTransfer: several('gift-transfer'),
  /** A card face that is kept, by its kind and content. */
  cardFace: several('card-face'),

  // Wallet and commission
  wallet: one('wallet'),
  idPhotos: one('id-photos'),
  transferPath: one('transfer-path'),
  payPassword: one('pay-password'),
  quickPayCard: one('quick-pay-card'),
  commission: one('commission'),
  withdrawal: one('commission withdrawal'),
  withdrawalAccount: one('commission account'),
  withdrawalCard: one('commission account binding'),

  // Invoices
  invoice: several('invoice'),
  /** A first invoice, by what it covers. */
  invoiceRequest: several('invoice-request'),
  /** `all` is a new title. */
  invoiceTitle: several('invoice-title'),

  // Parking, lockers, power banks
  parkingOrder: several('parking-order'),
  /** Settling a stay, by the car's plate. */
  parkingStay: several('parking-stay'),
  /** A stay in the eastgate store's car park and what was paid for it before, as "number:amount". */
  eastgateFee: several('eastgate-stay'),
  /** A group of lockers, of which a box is taken. */
  lockers: several('lockers'),
  lockerOrder: several('locker-order'),
  rental: several('rental'),
  powerBankDeposit: one('power-bank-deposit'),

  // Activities and games
  /** An activity that the member signs up for. */
  activity: several('activity'),
  /** The order that a sign-up makes. */
  activityOrder: several('activity-order'),
  /** Its tickets, which come back one after another. */
  activityTickets: (id: Id) => partOf(several('activity-order')(id), 'tickets'),
  questionnaire: several('questionnaire'),
  winterSignUp: one('ice-sign-up'),
  matchGuess: one('match-guess'),
  medalGuess: one('medal-guess'),
  inflation: several('inflation'),
  /** The user's draws in a lottery. */
  lottery: several('lottery'),
  puzzle: several('puzzle'),
  prize: several('prize'),
  prizeHelp: several('prize-help'),
  /** The result of a game that pays prizes, by the game. */
  payout: several('payout'),
  task: several('task'),
  watering: several('watering'),
  blindBox: several('blind-box'),
  redEnvelopes: several('red-envelopes'),
  /** The prize that a player chooses for a growth game. */
  gamePrize: several('game-prize'),
  dailySignIn: one('daily-sign-in'),

  // The user
  account: one('account'),
  /** A password that is set while signed out, by what for. */
  password: several('password'),
  phoneNumber: one('phone-number'),
  certification: one('certification'),
  newAddress: one('new-address'),
  addressRemoval: several('address-removal'),
  favourite: several('favourite'),
  message: several('message'),
  /** Joining a brand's members. */
  brand: several('brand'),
  /** A till that asks for the member. */
  till: several('till'),
}

/** The `all` and the id that `several` has joined to a target. */
export function partsOf(target: Target) {
  const [kind, ...id] = target.split(' ')
  return { kind: one(kind), id: id.join(' ') }
}

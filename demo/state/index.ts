/*
 * Wires one store together. The books that others depend on are created first as constants, then
 * handed by reference to the ones that read or change them. Sharing one instance keeps them in
 * agreement: points spent on a locker must come off the same balance that the member's profile
 * shows. Two calls give two sets of books, which must not be mixed.
 */
import { createPoints } from './accounts'
import { createAddresses } from './addresses'
import { createBargains } from './bargains'
import { createCarts } from './carts'
import { Cashier } from './cashier'
import { createCatalogue } from './catalogue'
import { createCommissions } from './commissions'
import { createContent } from './content'
import { createCoupons } from './coupons'
import { createFavourites, createFootprints } from './favourites'
import { createFlashSales } from './flash-sales'
import { createGiftCards } from './gift-cards'
import { createGiftOrders } from './gift-orders'
import { createGrowthPlays } from './growth'
import { createInvoices } from './invoices'
import { createLockers } from './lockers'
import { createMemberActivities } from './member-activities'
import { Members } from './members'
import { createNotices } from './notices'
import { createOrders } from './orders'
import { createParking } from './parking'
import { createPayPasswords } from './pay-passwords'
import { createPowerBanks } from './power-banks'
import { createPrices } from './prices'
import { createPrizes } from './prizes'
import { createRelays } from './relays'
import { createStoreCoupons } from './store-coupons'
import { createWallet } from './wallet'

/** The books of one store, still empty. Each is handed the books it needs, so none imports another's instance. */
export function createState() {
  // The order of these constants follows their dependencies: a book must exist before it is passed
  // on, or reading it throws.
  const catalogue = createCatalogue()
  const carts = createCarts(catalogue)
  const coupons = createCoupons()
  const storeCoupons = createStoreCoupons()
  const giftCards = createGiftCards()
  const addresses = createAddresses()
  const cashier = new Cashier()
  const points = createPoints()
  const wallet = createWallet()
  // Takes six of the books above, so it has to follow them, and gift orders and invoices in turn
  // take it.
  const orders = createOrders({ catalogue, carts, coupons, points, wallet, giftCards })
  const payPasswords = createPayPasswords()
  const parking = createParking({ points })

  // Books created inline here are needed by no other factory in this function. One that becomes a
  // dependency has to move up to a constant, since calling its factory again would make a second,
  // separate book. The callback given to `Members` runs at each `profile` call, so the counters
  // are current: 2 usable coupons and 1 usable store coupon give a `couponNum` of 3.
  return {
    addresses,
    /** What was answered in questionnaires. */
    answers: [] as Record<string, unknown>[],
    bargains: createBargains(catalogue),
    carts,
    cashier,
    catalogue,
    commissions: createCommissions({ catalogue, payPasswords }),
    content: createContent(),
    coupons,
    favourites: createFavourites(),
    flashSales: createFlashSales(catalogue),
    footprints: createFootprints(),
    giftCards,
    growthPlays: createGrowthPlays(),
    giftOrders: createGiftOrders({ addresses, catalogue, giftCards, orders }),
    invoices: createInvoices({ orders, parking }),
    lockers: createLockers({ points }),
    memberActivities: createMemberActivities({ points }),
    members: new Members((member) => ({
      pointsCurrent: points.balance(member),
      couponNum: coupons.usable(member).length + storeCoupons.usable(member).length,
    })),
    notices: createNotices(),
    orders,
    parking,
    payPasswords,
    points,
    powerBanks: createPowerBanks({ cashier }),
    prices: createPrices(catalogue, coupons),
    prizes: createPrizes({ coupons, storeCoupons, giftCards, points }),
    relays: createRelays(catalogue),
    storeCoupons,
    /** Uploaded pictures, by their path on the image host. */
    uploads: new Map<string, { type: string; data: Buffer }>(),
    wallet,
  }
}

/**
 * Derived from the returned object, so a book added there is typed here as well.
 */
export type State = ReturnType<typeof createState>

import { getCurrentPages, pageUrl, replacePage, type Page } from '@/platform/pages'

const GATE = '/pages/gift/payment-code/index'
const CODE_PAGE = '/pages/gift/payment-code/gift-payment-code/index'

/** The code pages that were opened after the password check. A link or a reload can't open one. */
const passed = new WeakSet<Page>()

/** Replaces the password page by the code page, unless the user has left it. Both URLs name the chosen card. */
export function passGate(gate: Page) {
  const index = getCurrentPages().indexOf(gate)
  if (replacePage(gate, pageUrl(CODE_PAGE, gate.options))) passed.add(getCurrentPages()[index])
}

export const hasPassed = (page: Page) => passed.has(page)

export const gateOf = ({ options }: Page) => pageUrl(GATE, options)

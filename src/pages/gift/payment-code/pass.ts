import { getCurrentPages, replacePage, type Page } from '@/platform/pages'

export const GATE = '/pages/gift/payment-code/index'
const CODE_PAGE = '/pages/gift/payment-code/gift-payment-code/index'

interface Pass {
  /** Absent for the code of all cards. */
  cardNo?: string
}

/** A pass belongs to the one page that the gate opened, so no link can use it. */
const passes = new WeakMap<Page, Pass>()

/** Replaces the gate by the code page, unless the user has left the gate meanwhile. */
export function passGate(gate: Page, pass: Pass) {
  const index = getCurrentPages().indexOf(gate)
  if (replacePage(gate, CODE_PAGE)) passes.set(getCurrentPages()[index], pass)
}

export function takePass(page: Page) {
  const pass = passes.get(page)
  passes.delete(page)
  return pass
}

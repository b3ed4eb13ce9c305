import type { Page } from 'playwright-core'
import type { DemoStore } from '@demo/store'
import { top } from './steps'

export const couponPage = (name: string, query = '') =>
  `/pages/coupon/coupon-${name}/index${query && `?${query}`}`

/** The first member's store coupons whose name holds this text. */
export const held = ({ state }: DemoStore, name: string) =>
  state.storeCoupons.of(state.members.first).filter(({ couponName }) => couponName?.includes(name))

export const card = (page: Page, name: string) =>
  top(page).locator('article', { hasText: name }).filter({ visible: true }).first()

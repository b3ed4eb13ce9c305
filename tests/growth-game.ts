import type { Page } from 'playwright-core'
import { passTime, withClock } from './clock'
import type { useShop } from './shop'
import { top } from './steps'

/** The demo store's growth games. */
export const TREE = '3201'
export const SNOWMAN = '3202'
export const BEAST = '3203'

/** The button that waters, with what is left to water with. */
export const control = (page: Page, amount?: number) =>
  top(page).getByRole('button', { name: amount === undefined ? /剩余/ : `剩余${amount}` })

/** Closes the red-envelope rain that greets the player. */
export const declineRain = (page: Page) =>
  top(page).getByRole('dialog', { name: '红包雨' }).getByRole('button', { name: '关闭' }).tap()

/** Opens a game without its red-envelope rain. */
export async function openGame(shop: ReturnType<typeof useShop>, id: string) {
  const page = await shop.open(`/pages/sproutParadise/home/index?id=${id}`, {
    signedIn: true,
    before: withClock,
  })
  await declineRain(page)
  return page
}

/** Waters, and lets the scene play. */
export async function water(page: Page, times = 1) {
  for (; times > 0; times--) {
    await control(page).tap()
    await passTime(page, 2000)
    await passTime(page, 2100)
  }
}

/** The stage's picture comes before its short rain. */
export async function awaitStageRain(page: Page) {
  await passTime(page, 3000)
  await passTime(page, 2000)
}

/** The prize follows the rain. */
export async function awaitStagePrize(page: Page) {
  await awaitStageRain(page)
  await passTime(page, 4100)
}

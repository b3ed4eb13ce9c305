import type { Page } from 'playwright-core'
import { tap, top } from './steps'

/** Answers all questions of the dialect quiz, and all of them right. */
export async function playQuiz(page: Page) {
  await tap(page, '开始答题')
  for (const option of [1, 0, 2]) {
    await top(page).locator(`[id="audioGameOption-${option}"]:not(.right)`).tap()
    await top(page).locator('.right').waitFor({ state: 'detached' })
  }
}

import type { Id } from '@/api/records/result'
import { toPage } from '@/app/navigate'
import { pageUrl } from '@/platform/pages'

/** The wheel that pays out right guesses: to draw, or with the list of what was won. */
export const openGuessLottery = (id: Id | undefined, { showPrize = false } = {}) =>
  toPage(pageUrl('/pages/activity/lottery/index', { id, showPrize: showPrize ? 1 : undefined }))

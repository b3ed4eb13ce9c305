import { readStorage } from '@/platform/storage'

/** Checks the payments of this user that were unfinished when the app last ended. Usually no step was, and nothing loads. */
export async function resumePayments() {
  const steps = Object.keys(readStorage('stepsOnTheirWay') ?? {})
  if (steps.length) (await import('./payments')).confirmPayments()
}

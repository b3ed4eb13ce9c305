import { sentPayments } from '@/store/steps'

/** Checks the payments of this user that were unfinished when the app last ended. Usually there are none. */
export async function resumePayments() {
  if (sentPayments().length) (await import('./payments')).confirmPayments()
}

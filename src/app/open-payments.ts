import { sentPayments } from '@/store/steps'

/** Goes on with the payments of this user that an earlier run of the app has left open. Most starts have none. */
export async function resumePayments() {
  if (sentPayments().length) (await import('./payments')).confirmPayments()
}

import { showToast } from '@/platform/dialogs'

/** Milliseconds that the message stays: enough to read it and to find the field. */
const DURATION = 3000

export interface FormCheck {
  failsIf: boolean
  message: string
}

/** Whether a form may be sent. The message of the first check that fails is shown as a toast. */
export function checkForm(...checks: FormCheck[]): boolean {
  const failed = checks.find(({ failsIf }) => failsIf)
  if (failed) void showToast(failed.message, { duration: DURATION })
  return !failed
}

import type { Ref } from 'vue'
import { showToast } from '@/platform/dialogs'

/** Milliseconds that the message stays: enough to read it and to find the field. */
const DURATION = 3000

export interface FormCheck {
  failsIf: boolean
  message: string
  /** The `missed` of the box that has to be ticked. */
  missed?: Ref<number>
}

/** Whether a form may be sent. The message of the first check that fails is shown as a toast. */
export function checkForm(...checks: FormCheck[]): boolean {
  const failed = checks.find(({ failsIf }) => failsIf)
  if (failed) void showToast(failed.message, { duration: DURATION })
  if (failed?.missed) failed.missed.value++
  return !failed
}

import { inject, onScopeDispose } from 'vue'
import type { Step, Unwrapped } from '@/app/steps/forms'
import { createStep } from '@/app/steps/step'
import { isUserLogin } from '@/utils/login'
import { scheduleLoad } from './load-on'
import { useNavigation } from './navigation'
import { SHEET } from './sheet'

/**
 * A step that costs something, such as an order or a refund: it must not happen twice, and the user must learn what has
 * become of it, also after a lost response, a reload, or on another page. `submit` never sends it again before that is
 * known. Anything else that a button does is a `useSubmit`.
 */
export function useStep<Values extends unknown[], Result, Note = undefined, Before = undefined>(
  step: Step<Values, Result, Note, Before> & Unwrapped<Result>,
) {
  const { isOnTop } = useNavigation()
  const sheet = inject(SHEET, undefined)
  let isGone = false
  const created = createStep(step, {
    isOnTop,
    isGone: () => isGone,
    isWanted: () => step.isAutomatic || (!isGone && isOnTop() && sheet?.value !== false),
  })
  onScopeDispose(() => {
    isGone = true
    created.leave()
  })

  if (step.readsOnOpen) scheduleLoad(() => isUserLogin() && created.readBefore(), {})

  // The page may have been reloaded, or left and opened again, since this step was sent.
  void created.resume(() => new Promise<void>((resolve) => scheduleLoad(() => resolve(), {})))

  return created
}

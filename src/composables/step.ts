import { onScopeDispose } from 'vue'
import { createStep, type Step } from '@/app/step'
import { sentStep } from '@/store/steps'
import { scheduleLoad } from './load-on'
import { useNavigation } from './navigation'

/**
 * A step that costs something, such as an order or a refund: it must not happen twice, and the user must learn what has
 * become of it, also after a lost response, a reload, or on another page. `submit` never sends it again before that is
 * known. Anything else that a button does is a `useSubmit`.
 */
export function useStep<Values extends unknown[], Result, Note = undefined>(
  step: Step<Values, Result, Note>,
) {
  const { isOnTop } = useNavigation()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  const { resume, ...created } = createStep(step, { isOnTop, isGone: () => isGone })

  /** The page was reloaded, or left and opened again, since this step was sent. */
  const earlier = typeof step.on === 'string' ? sentStep(step.on) : undefined
  if (earlier && step.find) scheduleLoad(() => resume(earlier), {})

  return {
    ...created,
    /** For what opens again without being created anew, such as a sheet. */
    resume: () => resume(),
  }
}

import { promiseTimeout } from '@vueuse/core'
import { onScopeDispose } from 'vue'
import { ReportedError } from '@/api/errors'

/**
 * Gives a function that waits for a promise while the component is there. Once it is gone, every wait fails with a
 * `ReportedError`: the code after it never runs, but whatever waits for that code, such as a `useSubmit`, comes to an end.
 * In `send` of a step it would look like a lost response: use a plain timer there.
 */
export function useWhileHere() {
  let isGone = false
  const waits = new Set<(reason: ReportedError) => void>()
  const gone = () => new ReportedError('The component is gone')

  onScopeDispose(() => {
    isGone = true
    waits.forEach((fail) => fail(gone()))
  })

  return <Result>(awaited: Promise<Result>) =>
    new Promise<Result>((resolve, reject) => {
      if (isGone) return reject(gone())
      waits.add(reject)
      void awaited.then(resolve, reject).then(() => waits.delete(reject))
    })
}

/** Gives a function that waits so many ms, while the component is there. */
export function useDelay() {
  const whileHere = useWhileHere()
  return (milliseconds: number) => whileHere(promiseTimeout(milliseconds))
}

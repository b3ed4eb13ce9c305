import { shallowRef } from 'vue'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { doneApi, type DoneTask } from '@/api/water-tree'
import { useSubmit } from '@/composables/submit'

/** Completes a task at once. There is no reward before the server has said so; `submit` tries again. */
export function useDoneTask(query: () => { taskId: Id; channel?: string }) {
  const reward = shallowRef<DoneTask>()
  const { busy, submit } = useSubmit(async () => {
    reward.value = (await unwrap(doneApi(query()))) ?? {}
  })

  let lastTry = submit()
  const again = () => (busy.value ? lastTry : (lastTry = submit()))

  /** `settled` resolves when the server has answered the last try, or could not. */
  return { reward, busy, submit: again, settled: () => lastTry }
}

import { shallowRef } from 'vue'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { doneApi, type DoneTask } from '@/api/water-tree'
import { useOnce } from './once'

/**
 * Completes a task at once. There is no reward before the server has said so; `submit` tries again. `isDone` asks after
 * a response that was lost. Without it the task is reported again, and then pays nothing if it has paid already.
 */
export function useDoneTask(
  query: () => { taskId: Id; channel?: string },
  isDone: () => Promise<boolean | undefined> = () => Promise.resolve(false),
) {
  const reward = shallowRef<DoneTask>()
  const { busy, submit } = useOnce(
    async () => (reward.value = (await unwrap(doneApi(query()))) ?? {}),
    async () => {
      const done = await isDone()
      if (done) reward.value = {}
      return done
    },
  )

  let lastTry = submit()
  const again = () => (busy.value ? lastTry : (lastTry = submit()))

  /** `settled` resolves when the server has responded to the last try, or could not. */
  return { reward, busy, submit: again, settled: () => lastTry }
}

import { shallowRef } from 'vue'
import { unlessRefused, withoutWords } from '@/api/errors'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { doneApi, type DoneTask } from '@/api/water-tree'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'

/**
 * Completes a task as soon as the page opens. The reward shows only when the server has confirmed it; `submit` tries
 * again. `isDone` tells whether the user has done it today. Without it the task is reported again: it pays once a day.
 */
export function useDoneTask(query: { taskId: Id; channel?: string }, isDone?: () => Promise<boolean>) {
  const reward = shallowRef<DoneTask>()
  const report = async (): Promise<DoneTask> => (await unwrap(doneApi(query))) ?? {}

  async function find() {
    if (!isDone) return unlessRefused(withoutWords(report))
    return (await unlessRefused(isDone())) ? {} : undefined
  }

  const { busy, unclear, submit } = useStep({
    on: targets.task(query.taskId),
    send: report,
    find,
    // Without `isDone`, reporting the task again tells the outcome.
    refusalStands: !isDone,
    done: (paid) => void (reward.value = paid),
    said: '任务奖励已到账',
    isFree: true,
  })
  // What has become of a report from an earlier page is found out by the step itself.
  if (!unclear.value && !busy.value) void submit()

  return { reward, busy, submit }
}

import { shallowRef } from 'vue'
import type { Id } from '@/api/records/result'
import { unwrap } from '@/api/request'
import { doneApi, type DoneTask } from '@/api/water-tree'
import { useStep } from '@/composables/step'
import { targets } from '@/store/targets'

/**
 * Completes a task at once. There is no reward before the server has said so; `submit` tries again. `isDone` asks after
 * a response that was lost. Without it the task is reported again: it pays once a day.
 */
export function useDoneTask(query: { taskId: Id; channel?: string }, isDone?: () => Promise<boolean>) {
  const reward = shallowRef<DoneTask>()
  const report = async (): Promise<DoneTask> => (await unwrap(doneApi(query))) ?? {}

  const find = async () => (isDone ? ((await isDone()) ? {} : undefined) : report())

  const { busy, unclear, submit } = useStep({
    on: targets.task(query.taskId),
    send: report,
    find,
    // Without `isDone` the question is another report.
    refusalStands: !isDone,
    done: (paid) => void (reward.value = paid),
    said: '任务奖励已到账',
    isFree: true,
  })
  // What an earlier page has sent is found out by itself.
  if (!unclear.value) void submit()

  return { reward, busy, submit }
}

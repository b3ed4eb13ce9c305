import { expect, test, vi } from 'vitest'
import { report, ReportedError, unlessDone, withWords, wordsOf } from './errors'

const refused = (say: () => void) => {
  const refusal = new ReportedError('请勿重复提交', { code: 1 })
  report(refusal, say)
  return Promise.reject(refusal)
}

test.each([
  ['what has been done', true, 0],
  ['what has not been done', false, 1],
])('a refusal of %s', async (_of, isDone, messages) => {
  const say = vi.fn()
  const outcome = withWords(() => unlessDone(refused(say), () => Promise.resolve(isDone)))
  if (isDone) await expect(outcome).resolves.toBeUndefined()
  else await outcome.catch((refusal) => wordsOf(refusal)())
  await new Promise((resolve) => setTimeout(resolve))
  expect(say).toHaveBeenCalledTimes(messages)
})

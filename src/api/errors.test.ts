import { expect, test, vi } from 'vitest'
import { report, ReportedError, unlessDone, unlessRefused, withWords, wordsOf } from './errors'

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

test('only a refusal says that a record is gone, no broken connection', async () => {
  expect(await unlessRefused(refused(() => {}))).toBeUndefined()
  const broken = new ReportedError('接口请求出错', { cause: new TypeError('Failed to fetch') })
  await expect(unlessRefused(Promise.reject(broken))).rejects.toBe(broken)
})

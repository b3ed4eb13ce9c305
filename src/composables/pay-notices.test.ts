// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pollPayNotice, type PayNotice, type PollResult } from '@/api/payment-listener'
import { topPage } from '@/platform/pages'
import { runHooks } from '@/platform/pages/stack'
import { mount, unmountLast } from '../../tests/mount'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { usePayNotices } from './pay-notices'

vi.mock('@/api/payment-listener')

let polls: { signal: AbortSignal; end: (result: PollResult) => void }[]
let heard: string[]
let notices: ReturnType<typeof usePayNotices>

const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const notice = (notifyType: PayNotice['notifyType']): PollResult => ({
  status: 'notice',
  notice: { notifyType, notifyContent: notifyType },
})

beforeEach(() => {
  vi.useFakeTimers()
  polls = []
  heard = []
  vi.mocked(pollPayNotice).mockImplementation(
    (signal) =>
      new Promise((end) => {
        signal.addEventListener('abort', () => end({ status: 'aborted' }))
        polls.push({ signal, end })
      }),
  )
  standAllPages()
  standAtDepth(2)
  mount({
    setup() {
      notices = usePayNotices('GIFTCARD', (content) => heard.push(content))
      return () => null
    },
  })
  runHooks(topPage.value!, 'show')
})

afterEach(() => {
  unmountLast()
  vi.useRealTimers()
})

test('one poll runs at a time, a second after the last, and only notices of its kind count', async () => {
  notices.start()
  notices.start()
  await wait(1000)
  notices.start()
  for (const result of [{ status: 'failed' } as const, notice('UNIONPAY'), notice('GIFTCARD')]) {
    const count = polls.length
    polls.at(-1)!.end(result)
    await wait(999)
    expect(polls).toHaveLength(count)
    await wait(1)
  }
  expect(polls).toHaveLength(4)
  expect(heard).toEqual(['GIFTCARD'])
})

function pacedByServer() {
  unmountLast()
  mount({
    setup() {
      notices = usePayNotices('UNIONPAY', () => {}, { pause: 0, endsOnOtherAnswer: true })
      return () => null
    },
  })
}

test('the next poll follows a held one at once, but a server that holds none is asked once a second', async () => {
  pacedByServer()
  runHooks(topPage.value!, 'show')
  notices.start()
  await wait(30_000)
  polls.at(-1)!.end({ status: 'idle' })
  await wait(0)
  expect(polls).toHaveLength(2)
  polls.at(-1)!.end({ status: 'idle' })
  await wait(999)
  expect(polls).toHaveLength(2)
  await wait(1)
  expect(polls).toHaveLength(3)
})

test('where the server paces the polls, any other answer ends them until the page shows again', async () => {
  pacedByServer()
  const show = () => runHooks(topPage.value!, 'show')
  for (const last of [{ status: 'refused' } as const, notice('GIFTCARD')]) {
    show()
    notices.start()
    await wait(0)
    for (const result of [{ status: 'idle' }, { status: 'failed' }, last] as const) {
      polls.at(-1)!.end(result)
      await wait(1000)
    }
    notices.start()
    await wait(5000)
    runHooks(topPage.value!, 'hide')
  }
  expect(polls).toHaveLength(6)
})

test('a hidden page aborts its poll, and a code that arrives then starts none', async () => {
  notices.start()
  await wait(1000)
  runHooks(topPage.value!, 'hide')
  notices.start()
  await wait(5000)
  expect(polls.map(({ signal }) => signal.aborted)).toEqual([true])
})

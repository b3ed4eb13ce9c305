// @vitest-environment happy-dom
import { promiseTimeout } from '@vueuse/core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { report, ReportedError } from '@/api/errors'
import { initPage } from '@/app/session'
import { readAfterSteps } from '@/composables/load-on'
import { useLoader, type Loader } from '@/composables/loader'
import { usePagedList } from '@/composables/paged-list'
import { useStep } from '@/composables/step'
import { showModal, showToast } from '@/platform/dialogs'
import { navigateBack, navigateTo, topPage } from '@/platform/pages'
import { runHooks } from '@/platform/pages/stack'
import { holdTargets, noteSent, sentStep, stepState } from '@/store/steps'
import { targets } from '@/store/targets'
import { saveUser } from '@/store/user'
import { forgetUserRecords } from '@/store/user-records'
import { eventually } from '../../../tests/eventually'
import { mount, settled, unmountLast } from '../../../tests/mount'
import { standAllPages, standAtDepth } from '../../../tests/pages'

vi.mock('@/platform/dialogs')
vi.mock('@/app/session')
vi.mock('@/utils/login', async (original) => ({ ...(await original()), isUserLogin: () => true }))

const NO_RESPONSE = () => new ReportedError('网络连接错误')
const REFUSED = () => new ReportedError('已报名', { code: 1 })

const SIGN_UP = targets.activity(7)

/** A server that signs up once for each request that reaches it. */
let signUps: number
let done: number[]
const arrive = () => ++signUps
/** What the next requests and questions do. */
let responses: (() => number)[]
let question: () => number | undefined

/** Opens a page with this in it. */
function offer<Offered>(use: () => Offered) {
  let offered!: Offered
  mount({
    setup() {
      offered = use()
      return () => null
    },
  })
  return offered
}

function open({ isFree, resumes }: { isFree?: boolean; resumes?: false } = {}) {
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      find: async () => question(),
      done: (result) => done.push(result),
      said: '报名成功',
      isFree,
      resumes,
    }),
  )
  return step
}

beforeEach(() => {
  // Nobody waits for the pauses between two questions.
  vi.useFakeTimers().setTimerTickMode('nextTimerAsync')
  localStorage.clear()
  vi.clearAllMocks()
  signUps = 0
  done = []
  responses = []
  question = () => signUps || undefined
  standAllPages()
  standAtDepth(2)
})
afterEach(() => {
  unmountLast()
  vi.useRealTimers()
})

const fail = (error: Error) => {
  throw error
}
const lose = () => {
  arrive()
  throw NO_RESPONSE()
}

test('a step whose response got lost is found out, and not sent again', async () => {
  responses = [lose]
  await open().submit()
  expect(done).toEqual([1])
  expect(stepState(SIGN_UP)).toBe('free')
})

test('a step that never arrived is offered again at once; one that was refused too', async () => {
  responses = [
    () => {
      throw NO_RESPONSE()
    },
    () => {
      throw REFUSED()
    },
    arrive,
  ]
  const step = open()
  await step.submit()
  await step.submit()
  expect([done, step.unclear.value]).toEqual([[], false])
  await step.submit()
  expect(done).toEqual([1])
})

test('until the server can be asked, a tap only asks, on a new page too', async () => {
  responses = [lose]
  question = () => {
    throw NO_RESPONSE()
  }
  const step = open()
  await step.submit()
  expect(showToast).not.toHaveBeenCalled()
  await step.submit()
  expect([signUps, done, step.unclear.value]).toEqual([1, [], true])
  expect(showToast).toHaveBeenCalledWith('暂时查不到结果，请稍后再试')

  // The app was reloaded, or the page opened again.
  unmountLast()
  question = () => signUps || undefined
  open()
  await settled()
  expect(done).toEqual([1])
})

test('a step that does not resume is found out by the next tap, not as its page opens again', async () => {
  noteSent(SIGN_UP, { phase: 'unanswered' })
  arrive()
  question = vi.fn(() => signUps)
  const step = open({ resumes: false })
  await promiseTimeout(10_000)
  expect(question).not.toHaveBeenCalled()
  await step.submit()
  expect([signUps, done]).toEqual([1, [1]])
})

test('a question that finds nothing sends nothing by the same tap', async () => {
  responses = [
    () => {
      throw NO_RESPONSE()
    },
    arrive,
  ]
  question = () => {
    throw NO_RESPONSE()
  }
  const step = open()
  await step.submit()
  question = () => undefined
  await step.submit()
  expect(signUps).toBe(0)
  expect(showToast).toHaveBeenLastCalledWith('刚才的操作没有成功，请重试')
  await step.submit()
  expect(signUps).toBe(1)
})

test('what costs nothing is sent again by the same tap', async () => {
  responses = [() => fail(NO_RESPONSE()), arrive]
  question = () => fail(NO_RESPONSE())
  const step = open({ isFree: true })
  await step.submit()
  question = () => undefined
  await step.submit()
  expect([signUps, done]).toEqual([1, [1]])
})

test('a page that opens anew goes on with what waits for its payment', async () => {
  let isPaid = false
  const offer = () =>
    mount({
      setup() {
        const step = useStep({
          on: SIGN_UP,
          send: async () => arrive(),
          find: async () => question(),
          unpaid: { of: () => (isPaid ? [] : [targets.activityOrder(1)]), find: async () => question() },
          done: (result) => done.push(result),
          said: '报名成功',
        })
        if (!signUps) void step.submit()
        return () => null
      },
    })
  for (const paid of [false, false, true, true]) {
    isPaid = paid
    offer()
    await settled()
    unmountLast()
  }
  expect([signUps, done]).toEqual([1, [1, 1, 1]])
})

test('a step that ends after its page was left says so, and another page that offers it goes on with it', async () => {
  let respond!: (value: number) => void
  responses = [arrive]
  const response = new Promise<number>((resolve) => (respond = resolve))
  let step!: ReturnType<typeof useStep<[], number>>
  const offer = () =>
    mount({
      setup() {
        step = useStep({
          on: SIGN_UP,
          send: () => response,
          find: async () => question(),
          done: (result) => done.push(result),
          said: '报名成功',
        })
        return () => null
      },
    })
  offer()
  const sent = step.submit()
  unmountLast()
  offer()
  expect(step.busy.value).toBe(true)
  await step.submit()
  respond(arrive())
  await sent
  await eventually(() => expect([signUps, done]).toEqual([1, [1]]))
  expect(showToast).toHaveBeenCalledWith('报名成功', { icon: 'success' })
})

test.each([
  ['a success', arrive],
  ['a lost response', lose],
  ['a refusal', () => repeat()],
])('%s that comes when somebody else is signed in is not shown to them', async (_what, response) => {
  saveUser({ id: 1 })
  let respond!: () => void
  const late = new Promise<void>((resolve) => (respond = resolve))
  question = vi.fn(() => 1)
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: () => late.then(response),
      find: async () => question(),
      said: '报名成功',
    }),
  )
  const sent = step.submit()
  unmountLast()
  forgetUserRecords()
  saveUser({ id: 2 })
  respond()
  await sent
  expect(question).not.toHaveBeenCalled()
  expect([...vi.mocked(showToast).mock.calls, ...vi.mocked(showModal).mock.calls]).toEqual([])
})

test('on another page the user reads what has succeeded there, not the words of the page below', async () => {
  const step = offer(() =>
    useStep({
      on: targets.mallCoupon(7),
      send: async () => {},
      said: '优惠券已领取',
      done: () => showToast('领取成功'),
    }),
  )
  navigateTo('/pages/article/article-info/index')
  await step.submit()
  expect(showToast).toHaveBeenLastCalledWith('优惠券已领取', { icon: 'success' })
})

test('a success that the user has to act on is said in a dialog', async () => {
  const step = offer(() =>
    useStep({
      on: targets.lockers('QH1'),
      send: async () => 'BOX007',
      said: (box) => `${box}号柜门已开`,
      isUrgent: true,
    }),
  )
  navigateTo('/pages/article/article-info/index')
  await step.submit()
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: 'BOX007号柜门已开' }))
})

test('where the server has no answer the user is told to look, before anything is sent again', async () => {
  let close!: (agreed: boolean) => void
  vi.mocked(showModal).mockReturnValue(new Promise((resolve) => (close = resolve)))
  responses = [lose, arrive]
  const target = targets.voucher('V1')
  const step = offer(() =>
    useStep({
      on: target,
      send: async () => responses.shift()!(),
      said: '兑换成功',
      look: { content: '券可能已到账', url: '/pages/home/index' },
    }),
  )
  await step.submit()
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: '券可能已到账' }))
  // A page that is being reloaded loses its responses, and nobody reads its dialogs.
  expect(stepState(target)).toBe('unclear')
  close(false)
  await settled()
  await step.submit()
  expect(signUps).toBe(2)
})

test('a refusal is final, but not after an attempt that may have counted', async () => {
  const refused = vi.fn()
  responses = [lose, () => fail(REFUSED()), () => fail(REFUSED())]
  const step = offer(() =>
    useStep({
      on: (till: string) => targets.till(till),
      send: async () => responses.shift()!(),
      said: '授权成功',
      look: { content: '请以收银机显示为准' },
      failed: refused,
    }),
  )
  await step.submit('1')
  await step.submit('1')
  expect(refused).not.toHaveBeenCalled()
  expect(showModal).toHaveBeenCalledTimes(2)
  await step.submit('2')
  expect(refused).toHaveBeenCalledOnce()
})

test('an amount that a step changes shows again only once it was read after the response', async () => {
  let amount = 100
  let respond!: () => void
  const response = new Promise<void>((resolve) => (respond = resolve))
  const summary = () => useLoader(async () => amount, { about: targets.commission, neverOutdated: true })
  let first!: Loader<number>
  let second!: Loader<number>
  let withdraw!: ReturnType<typeof useStep<[], void>>
  mount({
    setup() {
      first = summary()
      withdraw = useStep({ on: targets.commission, send: () => response, said: '提现申请已提交' })
      return () => null
    },
  })
  await settled()
  const sent = withdraw.submit()
  expect([first.data, first.state]).toEqual([undefined, 'loading'])
  // Another page that opens meanwhile doesn't offer the same money again.
  mount({
    setup() {
      second = summary()
      return () => null
    },
  })
  await settled()
  expect(second.data).toBeUndefined()
  amount = 0
  respond()
  await sent
  expect([first.data, second.data]).toEqual([0, 0])
})

test('a record is read again after a step on it, and none that is out of date stays on screen', async () => {
  let state = 'unpaid'
  let isDown = false
  let order!: Loader<string>
  let cancel!: ReturnType<typeof useStep<[string], string>>
  mount({
    setup() {
      order = useLoader(
        async () => {
          if (isDown) throw NO_RESPONSE()
          return state
        },
        { about: targets.order(1) },
      )
      cancel = useStep({
        on: (id: string) => targets.order(id),
        send: async () => {
          state = 'closed'
          throw NO_RESPONSE()
        },
        said: '订单已取消',
      })
      return () => null
    },
  })
  await settled()
  isDown = true
  await cancel.submit('1')
  expect([order.data, order.state]).toEqual([undefined, 'failed'])
  expect(stepState(targets.order(1))).toBe('unclear')
  isDown = false
  await order.reload()
  expect(order.data).toBe('closed')
  expect(sentStep(targets.order(1))).toBeUndefined()

  // A covered page does so when it shows again.
  state = 'unpaid'
  await order.reload()
  navigateTo('/pages/article/article-info/index')
  await cancel.submit('1')
  expect(order.data).toBe('unpaid')
  navigateBack()
  runHooks(topPage.value!, 'show')
  await settled()
  expect(order.data).toBe('closed')
})

test('several steps on one record keep apart, and a deleted record is settled by its list', async () => {
  let messages = [{ id: 1 }, { id: 2 }]
  const found = vi.fn(async () => undefined)
  let remove!: ReturnType<typeof useStep<[], void>>
  let forward!: ReturnType<typeof useStep<[], void>>
  const lines: unknown[] = []
  mount({
    setup() {
      const list = usePagedList(async () => messages, { about: targets.message.all })
      remove = useStep({
        on: targets.message(1),
        async send() {
          messages = [{ id: 2 }]
          throw NO_RESPONSE()
        },
        said: '已删除',
      })
      forward = useStep({ on: targets.message(1), send: async () => {}, find: found, said: '已转发' })
      return () => (lines.push(list.entries.length), null)
    },
  })
  await settled()
  await remove.submit()
  expect(lines.at(-1)).toBe(1)
  expect(stepState(targets.message(1))).toBe('free')

  localStorage.setItem(
    'shop.stepsOnTheirWay',
    JSON.stringify({ 'message 1': { at: Date.now(), phase: 'unread' } }),
  )
  await forward.submit()
  expect(found).not.toHaveBeenCalled()
})

test.each([
  ['on the page', false],
  ['after a reload', true],
])(
  'what can not be compared with what was there before is looked up by the user, %s',
  async (_case, isReloaded) => {
    vi.mocked(showModal).mockResolvedValue(false)
    responses = isReloaded ? [arrive] : [lose, arrive]
    if (isReloaded) noteSent(targets.quickPayCard, { phase: 'unanswered' })
    const step = offer(() =>
      useStep({
        on: targets.quickPayCard,
        send: async () => responses.shift()!(),
        before: async (): Promise<number[]> => fail(NO_RESPONSE()),
        find: async ({ before }) => [1, 2].find((card) => !before.includes(card)),
        done: (result) => done.push(result),
        said: '银行卡添加成功！',
        look: { content: '银行卡可能已添加' },
      }),
    )
    await (isReloaded ? settled() : step.submit())
    expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: '银行卡可能已添加' }))
    expect(done).toEqual([])
    await step.submit()
    expect(done).toEqual([signUps])
  },
)

test.each([
  ['a tap', false, 0],
  ['the end of a game', true, 1],
])('%s whose reader turns away before anything is sent', async (_what, isAutomatic, sent) => {
  const step = offer(() =>
    useStep({
      on: targets.payout(3),
      send: async () => arrive(),
      before: async () => navigateTo('/pages/article/article-info/index'),
      find: async () => undefined,
      said: '奖品已放入“我的奖品”',
      isAutomatic,
      look: { content: '奖品可能已到账' },
    }),
  )
  await step.submit()
  expect(signUps).toBe(sent)
})

test('a step that only the user can look up does not stay unclear after a reload', async () => {
  vi.mocked(showModal).mockResolvedValue(false)
  const target = targets.followUpAppraisal(1)
  noteSent(target, { phase: 'unanswered' })
  const step = offer(() => {
    useLoader(async () => 'appraisal', { about: target })
    return useStep({
      on: target,
      send: async () => arrive(),
      said: '追评成功',
      look: { content: '可能已提交' },
    })
  })
  await step.submit()
  expect(showModal).toHaveBeenCalledWith(expect.objectContaining({ content: '可能已提交' }))
  await step.submit()
  expect(signUps).toBe(1)
})

test('a tap that finds out before the page has opened leaves nothing to follow twice', async () => {
  vi.mocked(initPage).mockReturnValueOnce(promiseTimeout(5000).then(() => 'success'))
  noteSent(SIGN_UP, { phase: 'unanswered' })
  arrive()
  await open().submit()
  await promiseTimeout(20_000)
  expect(done).toEqual([1])
})

/** A sign-up that is known by its number, which was not there before. */
const offerNumbered = (readBefore = async () => signUps, options = {}) =>
  offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      before: readBefore,
      find: async ({ before }) => {
        const now = question()
        return now === before ? undefined : now
      },
      done: (result) => done.push(result),
      said: '报名成功',
      look: { content: '可能已报名' },
      ...options,
    }),
  )

/** The browser has repeated the request by itself, and the app only gets the response to the repetition. */
const repeat = () => {
  arrive()
  const refusal = REFUSED()
  report(refusal, () => showModal({ content: refusal.message }))
  return fail(refusal)
}

const SIGNED_OUT = () => new ReportedError('请先登录', { code: 60001 })

/** What the server says when it is asked, while the step has not happened. */
const ANSWERS = {
  nothing: () => undefined,
  busy: () => fail(REFUSED()),
  silent: () => fail(NO_RESPONSE()),
  signedOut: () => fail(SIGNED_OUT()),
}

/** What came before the answer: the failure of a tap and, if it is a later tap that asks, what was answered to that one. */
const OCCASIONS = {
  lost: [NO_RESPONSE],
  refused: [REFUSED],
  'a tap while it is unclear': [NO_RESPONSE, ANSWERS.silent],
  'a tap after a lost one that is offered again': [NO_RESPONSE, ANSWERS.nothing],
  'a tap after a refused one that is offered again': [REFUSED, ANSWERS.busy],
} as const

const FREE = { isFree: true }
const ORDER = { costsAgain: true }

test.each<[keyof typeof OCCASIONS, Record<keyof typeof ANSWERS, string>, object?]>([
  ['lost', { nothing: 'offered', busy: 'looked up', silent: 'unclear', signedOut: 'unclear' }],
  ['lost', { nothing: 'offered', busy: 'unclear', silent: 'unclear', signedOut: 'unclear' }, FREE],
  ['refused', { nothing: 'offered', busy: 'offered', silent: 'unclear', signedOut: 'unclear' }],
  [
    'a tap while it is unclear',
    { nothing: 'offered', busy: 'looked up', silent: 'unclear', signedOut: 'unclear' },
  ],
  [
    'a tap while it is unclear',
    { nothing: 'sent', busy: 'sent', silent: 'unclear', signedOut: 'unclear' },
    FREE,
  ],
  [
    'a tap after a lost one that is offered again',
    { nothing: 'sent', busy: 'sent', silent: 'sent', signedOut: 'sent' },
  ],
  [
    'a tap after a refused one that is offered again',
    { nothing: 'sent', busy: 'sent', silent: 'offered', signedOut: 'sent' },
  ],
  [
    'a tap after a refused one that is offered again',
    { nothing: 'sent', busy: 'looked up', silent: 'offered', signedOut: 'sent' },
    ORDER,
  ],
])('what becomes of a step after %s, by what the server says: %j %j', async (occasion, ends, options) => {
  const [failure, earlierAnswer] = OCCASIONS[occasion]
  const seen: Record<string, string> = {}
  for (const [answer, respond] of Object.entries(ANSWERS)) {
    vi.mocked(showModal).mockClear().mockResolvedValue(false)
    forgetUserRecords()
    const step = offerNumbered(undefined, options)
    responses = [() => fail(failure()), arrive]
    question = earlierAnswer ?? respond
    await step.submit()
    if (earlierAnswer) {
      question = respond
      await step.submit()
    }
    if (responses.length === 0) seen[answer] = 'sent'
    else if (vi.mocked(showModal).mock.calls.length) seen[answer] = 'looked up'
    else seen[answer] = step.unclear.value ? 'unclear' : 'offered'
    await settled()
    unmountLast()
  }
  expect(seen).toEqual(ends)
})

test('a step that was refused because it has happened has succeeded', async () => {
  responses = [repeat]
  await offerNumbered().submit()
  await promiseTimeout(1000)
  expect(done).toEqual([1])
  expect(showModal).not.toHaveBeenCalled()
})

test.each([
  ['a lost response', lose],
  ['a refusal', repeat],
])(
  'after %s, what was answered since the step went out says nothing of what there was before',
  async (_what, response) => {
    vi.mocked(showModal).mockResolvedValue(false)
    const LATE = () => promiseTimeout(2500).then(() => signUps)
    const unknown = { content: '可能已报名' }

    // The page has read nothing: the user is sent to look, and nothing is sent again.
    responses = [response]
    await offerNumbered(LATE).submit()
    expect(showModal).toHaveBeenCalledWith(expect.objectContaining(unknown))
    expect([signUps, done]).toEqual([1, []])
    unmountLast()

    // The page has read it when it opened.
    vi.mocked(showModal).mockClear()
    let read = async () => signUps
    const step = offerNumbered(() => read())
    await step.readBefore()
    await promiseTimeout(5000)
    read = LATE
    responses = [response]
    await step.submit()
    expect(done).toEqual([2])
    expect(showModal).not.toHaveBeenCalledWith(expect.objectContaining(unknown))
  },
)

test('what another phone does after a refusal is not taken for the step, when the next tap is refused too', async () => {
  const refuse = () => {
    const refusal = REFUSED()
    report(refusal, () => showModal({ content: refusal.message }))
    return fail(refusal)
  }
  responses = [refuse, refuse, arrive]
  const step = offerNumbered()
  await step.submit()
  arrive()
  await step.submit()
  expect([done, vi.mocked(showModal).mock.calls.length]).toEqual([[], 2])
  await step.submit()
  expect(done).toEqual([2])
})

/** The server has waited in vain for another one, which may still be at work. */
const TIMED_OUT = () => new ReportedError('Read timed out', { code: 1, cause: { statusCode: 500 } })

test('what arrives after a refusal by an HTTP error is found by the next tap, and not sent again', async () => {
  responses = [() => fail(TIMED_OUT()), arrive]
  const step = offerNumbered()
  await step.submit()
  arrive()
  await step.submit()
  expect([done, signUps]).toEqual([[1], 1])
})

test('a second refusal on a slow line leaves no doubt either, as the page has read anew what there is', async () => {
  responses = [() => fail(REFUSED()), () => fail(REFUSED())]
  let latency = 0
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      before: () => promiseTimeout(latency).then(() => signUps),
      readsOnOpen: true,
      find: async ({ before }) => (signUps > before ? signUps : undefined),
      said: '报名成功',
      look: { content: '可能已报名' },
    }),
  )
  await settled()
  latency = 2000
  for (let taps = 0; taps < 2; taps++) {
    await step.submit()
    await promiseTimeout(5000)
  }
  expect([responses, vi.mocked(showModal).mock.calls]).toEqual([[], []])
})

test('a refusal leaves no doubt where the server has refused to say what there was before', async () => {
  responses = [() => fail(REFUSED())]
  const step = offerNumbered(async () => fail(REFUSED()))
  await step.submit()
  expect([step.unclear.value, vi.mocked(showModal).mock.calls]).toEqual([false, []])
})

/** Until then the server refuses to tell. */
let busyUntil = 0

/** A step on an open page, which has read what there was before. Since then, the server refuses to tell for `silence` ms. */
async function offerBefore(
  silence: number,
  options: { costsAgain?: boolean; isAutomatic?: boolean; form?: () => unknown } = {},
) {
  busyUntil = 0
  const read = async () => (Date.now() < busyUntil ? fail(REFUSED()) : signUps)
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      before: read,
      readsOnOpen: true,
      find: async ({ before }) => ((await read()) > before ? signUps : undefined),
      done: (result) => done.push(result),
      said: '报名成功',
      look: { content: '可能已报名' },
      ...options,
    }),
  )
  await settled()
  busyUntil = Date.now() + silence
  return step
}

test('whoever has an activity open when it ends hears so at once', async () => {
  responses = [() => fail(REFUSED())]
  const step = await offerBefore(60_000)
  const tapped = Date.now()
  await step.submit()
  expect(Date.now() - tapped).toBeLessThan(1000)
  expect(step.unclear.value).toBe(false)
})

test.each([
  ['whose response got lost', lose, {}],
  ['that can be placed twice, and whose repetition was refused', repeat, { costsAgain: true }],
])('a busy server is asked again for an order %s', async (_what, response, options) => {
  responses = [response]
  const step = await offerBefore(1000, options)
  await step.submit()
  expect([done, signUps]).toEqual([[1], 1])
})

test('an order that arrives after a refusal by an HTTP error is found without another tap', async () => {
  responses = [
    () => {
      setTimeout(arrive, 1000)
      return fail(TIMED_OUT())
    },
  ]
  const step = await offerBefore(0, { costsAgain: true })
  await step.submit()
  expect(done).toEqual([1])
})

test('a server that has refused to say so for a moment may have done the step all the same', async () => {
  vi.mocked(showModal).mockResolvedValue(false)
  responses = [repeat]
  await offerNumbered(async () => signUps || fail(REFUSED())).submit()
  expect(showModal).toHaveBeenLastCalledWith(expect.objectContaining({ content: '可能已报名' }))
})

test('after a refusal nothing is sent until the server has said whether the step has happened', async () => {
  responses = [repeat, arrive]
  const step = offerNumbered()
  // It takes longer than anybody waits.
  question = vi.fn(() => fail(NO_RESPONSE()))
  await step.submit()
  expect(step.unclear.value).toBe(true)
  await step.submit()
  question = () => signUps
  await step.submit()
  expect([signUps, done]).toEqual([1, [1]])
})

test('a refusal stands where the server knows nothing of the step, also if it can not be asked', async () => {
  responses = [() => fail(REFUSED()), () => fail(REFUSED()), arrive]
  const step = offerNumbered()
  await step.submit()
  question = () => fail(REFUSED())
  await step.submit()
  expect([done, step.unclear.value]).toEqual([[], false])
  question = () => signUps
  await step.submit()
  expect(done).toEqual([1])
})

test('a server that goes on refusing the question leaves no step unclear for good: the user is told to look', async () => {
  vi.mocked(showModal).mockResolvedValue(false)
  responses = [lose, arrive]
  question = () => fail(REFUSED())
  const step = open()
  await step.submit()
  await settled()
  expect(showModal).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '结果还未确认' }))
  expect([signUps, step.unclear.value]).toEqual([1, false])
})

test('a lost form that counts after the corrected one was refused is not told as the corrected one', async () => {
  const form = reactive({ phone: '13800138000' })
  responses = [() => fail(NO_RESPONSE()), () => fail(REFUSED())]
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      find: async () => question(),
      form: () => form,
      said: '报名成功',
    }),
  )
  await step.submit()
  form.phone = '13800138001'
  await step.submit()
  arrive()
  await step.submit()
  const content = '已按修改前的内容提交，之后的修改没有提交'
  expect(showModal).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ content }))
})

test('a success is not told for a form that was corrected after it was sent', async () => {
  const form = reactive({ phone: '13800138000' })
  responses = [lose, arrive]
  question = () => fail(NO_RESPONSE())
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      find: async () => question(),
      form: () => form,
      done: (result) => done.push(result),
      said: '报名成功',
    }),
  )
  await step.submit()
  form.phone = '13800138001'
  question = () => signUps
  await step.submit()
  expect([signUps, done]).toEqual([1, [1]])
  const content = '已按修改前的内容提交，之后的修改没有提交'
  expect(showModal).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ content }))
  await step.submit()
  expect(showModal).toHaveBeenCalledOnce()
})

test('a form that is empty after a restart was not corrected, until the user fills it in', async () => {
  const form = reactive({ phone: '13800138000' })
  const offerForm = () =>
    offer(() =>
      useStep({
        on: SIGN_UP,
        send: async () => responses.shift()!(),
        find: async () => question(),
        form: () => form,
        said: '报名成功',
      }),
    )
  for (const corrections of [0, 1]) {
    responses = [lose]
    question = () => fail(NO_RESPONSE())
    await offerForm().submit()
    unmountLast()
    form.phone = ''
    const step = offerForm()
    await promiseTimeout(5000)
    if (corrections) form.phone = '13800138001'
    question = () => signUps
    await step.submit()
    expect([step.unclear.value, vi.mocked(showModal).mock.calls.length]).toEqual([false, corrections])
    unmountLast()
  }
})

test('a form that was once held up by another page was not corrected when its sheet opens anew', async () => {
  const form = reactive({ phone: '13800138000' })
  const release = holdTargets([SIGN_UP])
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      send: async () => responses.shift()!(),
      find: async () => question(),
      form: () => form,
      said: '报名成功',
    }),
  )
  await step.submit()
  expect(showToast).toHaveBeenCalledExactlyOnceWith('上一次操作还在处理中，请稍后再试')
  await release()
  responses = [lose]
  question = () => fail(NO_RESPONSE())
  await step.submit()
  form.phone = ''
  question = () => signUps
  await step.resume()
  expect([step.unclear.value, vi.mocked(showModal).mock.calls]).toEqual([false, []])
})

test('what a step has made is not left to whoever signs in next', async () => {
  saveUser({ id: 1 })
  const step = offer(() =>
    useStep({
      on: SIGN_UP,
      async send() {
        forgetUserRecords()
        saveUser({ id: 2 })
        return arrive()
      },
      find: async () => question(),
      unpaid: { of: () => [targets.activityOrder(1)], find: async () => question() },
      said: '报名成功',
    }),
  )
  await step.submit()
  expect(sentStep(SIGN_UP)).toBeUndefined()
})

test('what one payment has changed is read once, on a page of several kinds too', async () => {
  const read = vi.fn(async () => 'orders')
  offer(() => {
    readAfterSteps([targets.order.all, targets.couponOrder.all], read)
    return useLoader(read, { about: targets.order.all })
  })
  await settled()
  read.mockClear()
  await holdTargets([targets.order(1), targets.order(2), targets.couponOrder(3)])()
  expect(read).toHaveBeenCalledTimes(2)
})

test('the second tap on what has ended hears so at once too', async () => {
  responses = [() => fail(REFUSED()), () => fail(REFUSED())]
  const step = await offerBefore(60_000)
  await step.submit()
  const tapped = Date.now()
  await step.submit()
  expect(Date.now() - tapped).toBeLessThan(1000)
  expect([step.unclear.value, responses]).toEqual([false, []])
})

test.each([
  ['draw', {}],
  ['order', { costsAgain: true }],
])(
  'the %s that a busy server has made and refused is found by the next tap, once',
  async (_what, options) => {
    responses = [repeat, arrive]
    const step = await offerBefore(4500, options)
    await step.submit()
    expect(done).toEqual([])
    await promiseTimeout(5000)
    await step.submit()
    expect([done, signUps]).toEqual([[1], 1])
    // From now on a tap means another one.
    await step.submit()
    expect([done, signUps]).toEqual([[1, 2], 2])
  },
)

test('what was truly refused is sent by the next tap, and nothing older is taken for it', async () => {
  responses = [() => fail(REFUSED()), () => fail(REFUSED()), arrive]
  const step = await offerBefore(4500)
  await step.submit()
  await promiseTimeout(5000)
  await step.submit()
  // Another phone has done it.
  arrive()
  await step.submit()
  expect([done, signUps]).toEqual([[2], 2])
})

test.each([
  ['', []],
  [', also after a lost one', [() => fail(NO_RESPONSE())]],
])(
  'no second order is placed while the server is too busy to tell of the first%s: the user looks',
  async (_when, earlier) => {
    vi.mocked(showModal).mockResolvedValue(false)
    responses = [...earlier, repeat, arrive]
    const step = await offerBefore(0, { costsAgain: true })
    if (earlier.length) await step.submit()
    busyUntil = Date.now() + 30_000
    for (let taps = 0; taps < 4; taps++) await step.submit()
    expect(showModal).toHaveBeenLastCalledWith(expect.objectContaining({ content: '可能已报名' }))
    expect([done, signUps]).toEqual([[], 1])
    await promiseTimeout(30_000)
    await step.submit()
    expect([done, signUps]).toEqual([[1], 1])
  },
)

test('nothing is sent again while nobody can be asked about a refusal that may have been none', async () => {
  responses = [repeat, arrive]
  const step = offerNumbered()
  question = () => fail(REFUSED())
  await step.submit()
  question = () => fail(NO_RESPONSE())
  await step.submit()
  expect(showToast).toHaveBeenLastCalledWith('暂时查不到结果，请稍后再试')
  question = () => signUps
  await step.submit()
  expect([done, signUps]).toEqual([[1], 1])
})

test('a form that was refused does not stand for the corrected one, which a busy server has taken', async () => {
  const form = reactive({ phone: '13800138000' })
  const recover = () => {
    busyUntil = 0
    return repeat()
  }
  responses = [() => fail(REFUSED()), recover]
  const step = await offerBefore(60_000, { form: () => form })
  await step.submit()
  form.phone = '13800138001'
  await step.submit()
  expect([done, vi.mocked(showModal).mock.calls]).toEqual([[1], []])
})

test('the result of a game that a busy server has refused is sent again, also if its player leaves meanwhile', async () => {
  responses = [() => fail(REFUSED()), arrive]
  const step = await offerBefore(0, { isAutomatic: true })
  busyUntil = Date.now() + 5000
  await step.submit()
  await promiseTimeout(5000)
  const sent = step.submit()
  navigateTo('/pages/article/article-info/index')
  await sent
  expect(signUps).toBe(1)
})

test('a lost response is only told of if the step is not found soon', async () => {
  const loseAloud = (hasArrived: boolean) => () => {
    if (hasArrived) arrive()
    const failure = NO_RESPONSE()
    report(failure, () => showModal({ content: failure.message }))
    return fail(failure)
  }
  responses = [loseAloud(false), loseAloud(true)]
  const step = open()
  await step.submit()
  expect(showModal).toHaveBeenCalledExactlyOnceWith({ content: '网络连接错误' })
  await step.submit()
  expect([done, vi.mocked(showModal).mock.calls.length]).toEqual([[1], 1])
})

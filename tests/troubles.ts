import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { endpointOf, type Line, type Trouble } from '@demo/line'
import type { DemoStore } from '@demo/store'
import { apiIdle, renderIdle } from './clock'
import { useShop, type Visit } from './shop'
import { follow, signIn, top } from './steps'

/*
 * Plays the steps that cost something against all that can go wrong around them. The store's books are the judge: a step
 * takes effect once, whatever happens, and the screen tells the truth.
 */

export interface CostlyStep {
  /** The page that offers it. */
  at: string
  visit?: Omit<Visit, 'before'>
  /** Puts the store's books in order first. */
  books?: (store: DemoStore) => unknown
  /** What the shopper does before the tap that sends it. */
  prepare?: (page: Page) => Promise<unknown>
  /** The tap that sends it. */
  send: (page: Page) => Promise<unknown>
  /** What the shopper does when it goes well, such as paying in the provider's sheet. */
  finish?: (page: Page) => Promise<unknown>
  /** The end of its endpoint, as in "PUT /mallapi/orderinfo/cancel/9002" or "POST …/rest?method=vrm.park.charge.submit". */
  endpoint: string
  /** How the shopper corrects the form while nobody knows whether it has arrived. */
  correct?: (page: Page) => Promise<unknown>
  /** How often it has taken effect, by the store's books. */
  effects: (store: DemoStore) => number
  /** What is on the screen in the end. */
  says: string | RegExp
  /** For a payment: how the shopper hears that it went through when the phone has ended the app meanwhile. */
  tells?: string | RegExp
  /** With `tells`: what leads from `send` to the provider's sheet. */
  toSheet?: (page: Page) => Promise<unknown>
  /** What guards money or has found something: `npm test` plays these troubles, `npm run troubles` all of them. */
  keeps?: TroubleName[]
  /** What can't happen to it, or may rightly take effect again. */
  skips?: TroubleName[]
}

interface Play {
  step: CostlyStep
  /** Sends the step, and finishes it where that is offered. */
  take: () => Promise<void>
  page: Page
  store: DemoStore
  /** Lets the next call of the step go wrong. The returned function waits until the store has got it. */
  breakCall: (trouble: Trouble) => () => Promise<unknown>
  /** Closes what is in the way, and takes the step again where it is still offered. */
  tryAgain: () => Promise<void>
  /** As `tryAgain`, after leaving the page and opening it anew. `onceOpen` comes before the next try. */
  openAgain: (onceOpen?: () => Promise<unknown>) => Promise<void>
}

const isOf = ({ endpoint }: CostlyStep, call: Parameters<Line>[0]) => endpointOf(call).endsWith(endpoint)

function heldAnswer() {
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  return { release, released }
}

/** Something happens to the step's call, and the shopper tries again. */
const breakOnce =
  (fault: Trouble['fault']) =>
  async ({ breakCall, take, tryAgain }: Play) => {
    breakCall({ fault })
    await take()
    await tryAgain()
  }

/** The answer to the step is lost, and nothing can be asked from then on. */
function endLine({ store, step }: Play) {
  let isDead = false
  store.setLine((call) => {
    if (isDead) return { fault: 'failed' }
    isDead = isOf(step, call)
    return isDead ? { fault: 'lost' } : {}
  })
}

const TROUBLES = {
  /** The store acts, and its answer is lost. */
  'lost answer': breakOnce('lost'),

  /**
   * The store acts, but the connection breaks before its answer begins. The browser then repeats the request by itself,
   * and the app hears only that the repetition is refused.
   */
  'repeated request': breakOnce('cut'),

  /** As "repeated request", on a line so slow that the app has to wait for whatever it asks next. */
  async 'repeated, slow line'({ store, step, take, tryAgain }: Play) {
    let isCut = false
    store.setLine((call) => {
      if (isCut || !isOf(step, call)) return isCut ? { back: 2000 } : {}
      isCut = true
      return { fault: 'cut' }
    })
    await take()
    await tryAgain()
  },

  /** On a slow line, what the app reads by the tap reaches the store only after the step, whose answer is lost. */
  async 'late reading'({ page, store, step, take, tryAgain }: Play) {
    let isLost = false
    // Without what the page has read when it opened, the shopper would be sent to look.
    await apiIdle(page)
    store.setLine((call) => {
      if (isLost || !isOf(step, call)) return isLost ? {} : { there: 2500 }
      isLost = true
      return { fault: 'lost' }
    })
    await take()
    await tryAgain()
  },

  /** Another phone of the same member has done it just before. */
  'other phone': breakOnce('forestalled'),

  /** The answer is lost, nothing can be asked, and the shopper corrects the form before the next tap. */
  async 'corrected form'(play: Play) {
    const { store, step, take, page } = play
    endLine(play)
    await take()
    await stepsIdle(page)
    await closeDialogs(page)
    await step.correct!(page)
    store.setLine()
    await step.send(page)
    await page.getByText('之后的修改没有提交').waitFor()
    await closeDialogs(page)
  },

  /** The request never reaches the store. */
  'lost request': breakOnce('failed'),

  /** The answer is lost, and for a while nothing can be asked either. */
  async 'dead line'(play: Play) {
    const { store, take, tryAgain } = play
    endLine(play)
    await take()
    await tryAgain()
    store.setLine()
    await tryAgain()
    await tryAgain()
  },

  /** The shopper leaves before the answer, and comes back before it too. */
  async 'slow answer'({ breakCall, take, openAgain }: Play) {
    const answer = heldAnswer()
    const arrived = breakCall({ until: answer.released })
    await take()
    await arrived()
    await openAgain()
    answer.release()
  },

  /** The phone ends the app before the answer, and loads the page again. */
  async reload({ breakCall, take, page, tryAgain }: Play) {
    const answer = heldAnswer()
    const arrived = breakCall({ until: answer.released })
    await take()
    await arrived()
    await page.reload()
    answer.release()
    await tryAgain()
  },

  /** The sign-in has run out. */
  async 'expired sign-in'({ breakCall, step, take, page, tryAgain }: Play) {
    breakCall({ fault: 'expired' })
    await take()
    await stepsIdle(page)
    await closeDialogs(page)
    await signIn(page, step.visit?.signedIn === 'second' ? '13800138001' : undefined)
    await tryAgain()
  },

  /** The phone reports a payment that the store hears of later. */
  async 'late money'({ store, take, page, openAgain }: Play) {
    const { cashier } = store.state
    cashier.hearsAfter = Infinity
    await take()
    await openAgain(async () => {
      await apiIdle(page)
      setTimeout(() => cashier.taken.forEach(({ paid }) => paid()), 3000)
    })
  },
} satisfies Record<string, (play: Play) => Promise<unknown>>

/*
 * The phone ends the app while the payment app is in front. Back in the app, the shopper is told of the payment, and asked
 * for nothing more.
 */
const ENDS = {
  /** The store knows of the money by the time the shopper is back. */
  async 'ended while paying'({ page, pay }: Ending) {
    pay()
    await page.reload()
  },

  /** The store hears of it later. */
  async 'ended, heard later'({ page, store, pay }: Ending) {
    store.state.cashier.hearsAfter = Infinity
    pay()
    await page.reload()
    await page.getByText('支付结果确认中').filter({ visible: true }).first().waitFor()
    await apiIdle(page)
    store.state.cashier.taken.at(-1)!.paid()
  },

  /** The app starts anew on the home tab. */
  async 'ended, back at home'({ page, pay }: Ending) {
    pay()
    const [home] = page.url().split('#')
    await page.goto('about:blank')
    await page.goto(home)
  },
} satisfies Record<string, (play: Ending) => Promise<unknown>>

interface Ending {
  page: Page
  store: DemoStore
  /** The shopper confirms in the provider's app. */
  pay: () => unknown
}

type TroubleName = keyof typeof TROUBLES | keyof typeof ENDS
const isEnding = (name: TroubleName): name is keyof typeof ENDS => name in ENDS

const TIMEOUT = 30_000
/** A step that is no longer offered is not waited for. */
const SHORT_TIMEOUT = 5000

/** Closes the app's dialogs, staying on the page where there is a choice. */
async function closeDialogs(page: Page) {
  const dialog = page.locator('#overlays .van-dialog').filter({ visible: true }).last()
  while (await dialog.count()) {
    const stay = dialog.getByRole('button', { name: '留在此页' })
    await ((await stay.count()) ? stay : dialog.getByRole('button').last()).tap()
    await page.waitForTimeout(200)
  }
}

/** Closes the app's dialogs, and asks again for what did not load. */
async function clearTheWay(page: Page) {
  await closeDialogs(page)
  const retry = top(page).getByRole('button', { name: /^(重试|查询结果)$/ })
  // Under a sheet it is out of reach, and the sheet has its own way on.
  if (await retry.count())
    await retry
      .first()
      .tap({ timeout: 2000 })
      .catch(() => undefined)
}

/** The button was there to the end, under something else: the tap would have been lost without a word. */
function isCovered(failure: unknown) {
  const [, since] = String(failure).split(/^.*intercepts pointer events/s)
  return since !== undefined && !/not (visible|enabled|attached)|detached|waiting for locator/.test(since)
}

/** Waits until no step runs: after a lost response the app asks once more, some seconds later. */
async function stepsIdle(page: Page) {
  await apiIdle(page)
  const busy = page.locator('[aria-busy=true]').filter({ visible: true }).first()
  await busy.waitFor({ state: 'hidden', timeout: SHORT_TIMEOUT }).catch(() => undefined)
  await apiIdle(page)
}

/** Opens the page that offers the step, in a store of its own. `effects` counts what the step does from now on. */
async function begin(shop: ReturnType<typeof useShop>, step: CostlyStep) {
  const { store } = shop
  await step.books?.(store)
  const before = step.effects(store)
  const page = await shop.open(step.at, { signedIn: true, ...step.visit })
  await step.prepare?.(page)
  return { store, page, effects: () => step.effects(store) - before }
}

async function playEnding(shop: ReturnType<typeof useShop>, step: CostlyStep, ending: keyof typeof ENDS) {
  const { store, page, effects } = await begin(shop, step)
  const { cashier } = store.state
  await step.send(page)
  await step.toSheet?.(page)
  await page.getByRole('button', { name: '确认支付' }).waitFor()
  const address = page.url()
  await ENDS[ending]({ page, store, pay: () => cashier.payElsewhere() })
  await page.getByText(step.tells!).filter({ visible: true }).first().waitFor()
  await apiIdle(page)
  // Whoever opens the same page again is told nothing anew, and asked for nothing.
  await clearTheWay(page)
  await page.goto('about:blank')
  await page.goto(address)
  await apiIdle(page)
  expect(await page.getByRole('button', { name: '确认支付' }).count()).toBe(0)
  expect([effects(), cashier.taken.length]).toEqual([1, 1])
}

async function play(
  shop: ReturnType<typeof useShop>,
  step: CostlyStep,
  trouble: Exclude<TroubleName, keyof typeof ENDS>,
) {
  const { store, page, effects } = await begin(shop, step)

  const shown = (text: CostlyStep['says']) => page.getByText(text).filter({ visible: true })

  /** What is not offered any more, or not yet, is no failure of the test: the judge is the store. Returns why it ended. */
  async function impatiently(...ways: CostlyStep['prepare'][]) {
    page.setDefaultTimeout(SHORT_TIMEOUT)
    try {
      for (const way of ways) await way?.(page)
    } catch (error) {
      return error
    } finally {
      page.setDefaultTimeout(TIMEOUT)
    }
  }

  async function takeAgain(prepare?: CostlyStep['prepare']) {
    await renderIdle(page)
    let failure = await impatiently(clearTheWay, prepare, step.send)
    // What has come up since, such as the word that it has failed, is closed like the rest.
    if (isCovered(failure)) failure = await impatiently(closeDialogs, step.send)
    // What was found meanwhile may already be waiting for it, over the page.
    const isFinished = step.finish && !(await impatiently(step.finish))
    if (isCovered(failure) && !isFinished && !(await shown(step.says).count())) throw failure
  }

  await TROUBLES[trouble]({
    step,
    page,
    store,
    async take() {
      await step.send(page)
      await impatiently(step.finish)
    },
    breakCall(next) {
      let isBroken = false
      store.setLine((call) => {
        if (isBroken || !isOf(step, call)) return {}
        isBroken = true
        return next
      })
      return () => expect.poll(() => isBroken).toBe(true)
    },
    async tryAgain() {
      // The shopper sees how it went before the next tap.
      await stepsIdle(page)
      await takeAgain()
      await stepsIdle(page)
      if (effects() > 0) return
      // The app may still be asking, which not every button shows. It takes no tap until then.
      await page.waitForTimeout(3000)
      await takeAgain(step.prepare)
    },
    async openAgain(onceOpen) {
      await follow(page, '/pages/article/article-info/index?id=701')
      // A link that comes while the last one is still being followed would be lost.
      await page.locator('.page-view.on-top[data-route*=article-info]').waitFor()
      await renderIdle(page)
      await follow(page, step.at)
      await onceOpen?.()
      await takeAgain(step.prepare)
    },
  })

  await shown(step.says).first().waitFor()
  await apiIdle(page)
  expect(effects()).toBe(1)
}

/** Whether `npm run troubles` runs. Setting a variable in the script itself would fail on Windows. */
export const playsAll = process.env.npm_lifecycle_event === 'troubles'

/** One test for each step and trouble, in a store of its own. */
export function playTroubles(steps: Record<string, CostlyStep>) {
  const shop = useShop()
  const names = Object.keys({ ...TROUBLES, ...ENDS }) as TroubleName[]
  const played = ({ keeps = [], skips = [], tells, correct }: CostlyStep) =>
    playsAll
      ? names.filter(
          (name) =>
            !skips.includes(name) && (tells || !isEnding(name)) && (correct || name !== 'corrected form'),
        )
      : keeps

  test.each(
    Object.entries(steps).flatMap(([name, step]) =>
      played(step).map((trouble) => [name, trouble, step] as const),
    ),
  )('%s: %s', (_name, trouble, step) =>
    isEnding(trouble) ? playEnding(shop, step, trouble) : play(shop, step, trouble),
  )
}

// @vitest-environment happy-dom
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { computed, createApp, effectScope, reactive, toRef } from 'vue'
import { goHome, leadHome } from '@/app/navigate'
import { routes } from '@/config/routes'
import { leavePage, navigateTo, reLaunch, switchTab } from '@/platform/pages'
import { useBackend } from '../../tests/backend'
import { standAllPages, standAtDepth } from '../../tests/pages'
import { handOvers } from './hand-overs'
import { draftKey, findKept, forgetAllKept, keep } from './kept'

const REVIEW = draftKey('/pages/appraises/form/index?orderId=9319', 'text')
const GOODS = draftKey('/pages/goods/goods-detail/index?id=5016', 'choices')
const orders = handOvers<string>('order')

beforeEach(() => {
  standAllPages()
  standAtDepth(3)
  forgetAllKept()
})

test.each<[string, () => unknown, string?]>([
  ['a home button', goHome],
  ['a page that leads home by itself', leadHome, 'chosen'],
  ['the tab bar', () => switchTab('/pages/tab-personal/index'), 'chosen'],
  ['a link to a tab', () => navigateTo('/pages/home/index'), 'chosen'],
  ['a link that closes all pages', () => reLaunch('/pages/article/article-list/index'), 'chosen'],
  ['the back arrow', leavePage, 'chosen'],
])('what %s leaves of the drafts on pages from before a reload', (_name, leave, left) => {
  keep({ key: GOODS, owner: '', value: 'chosen' })
  keep({ key: REVIEW, owner: '', value: 'typed', isLasting: true })
  orders.write('1', 'handed over')
  leave()
  expect([findKept(GOODS), findKept(REVIEW), orders.read('1')]).toEqual([left, 'typed', 'handed over'])
})

let app: Awaited<ReturnType<typeof modules>>
const modules = async () => ({
  ...(await import('@/platform/pages')),
  ...(await import('@/platform/pages/hooks')),
  ...(await import('@/platform/pages/stack')),
  ...(await import('@/app/login-page')),
  ...(await import('@/app/navigate')),
  ...(await import('@/app/session')),
  ...(await import('@/composables/drafts')),
  ...(await import('@/composables/form')),
  ...(await import('./hand-overs')),
})

async function startApp() {
  vi.resetModules()
  app = await modules()
  app.installPages({ routes, loadFile: async () => ({ default: {} }) })
}

/** Opens a page that keeps something in each way, as the app itself does after a reload or a sign-in. */
function openPage(): Record<string, string | undefined> {
  app.reLaunch('/pages/goods/goods-detail/index?id=5016', { isReopened: true })
  const page = app.topPage.value!
  const scope = effectScope()
  app.onStackChange(() => app.getCurrentPages().includes(page) || scope.stop())
  const purchases = app.handOvers<string>('purchase')
  const setup = () => ({
    chosen: app.useDraft('choice', ''),
    typed: toRef(app.useForm({ text: '' }), 'text'),
    secret: app.useDraft('number', '', { isSecret: true }),
    handedOver: computed({ get: () => purchases.read('1'), set: (text) => purchases.write('1', text!) }),
  })
  return reactive(scope.run(() => createApp({}).provide(app.PAGE, page).runWithContext(setup))!)
}

const MEMBER = { id: 5, erpCid: 1007, thirdSession: 'token' }
const hide = () => dispatchEvent(new Event('pagehide'))

function signInAgain(id: number) {
  app.endSession({ expired: true })
  app.backLoginPage()
  app.startSession({ ...MEMBER, id })
}

function signOut() {
  app.endSession()
  app.leadHome()
  app.startSession(MEMBER)
}

// What the table at the head of `kept.ts` says of drafts and hand-overs.
test.each<[string, () => unknown, string[]]>([
  ['a reload', () => (hide(), startApp()), ['chosen', 'typed', 'handedOver']],
  ["the app's end", () => (hide(), sessionStorage.clear(), startApp()), []],
  ['a new sign-in', () => signInAgain(5), ['chosen', 'typed', 'secret', 'handedOver']],
  ['another member', () => signInAgain(6), []],
  ['a sign-out', signOut, []],
  ['a link to a tab', () => app.navigateTo('/pages/home/index'), ['typed', 'handedOver']],
  ['a home button', () => app.goHome(), ['handedOver']],
])('what outlasts %s', async (_name, act, left) => {
  useBackend()
  onTestFinished(() => (localStorage.clear(), sessionStorage.clear()))
  await startApp()
  app.startSession(MEMBER)
  const page = openPage()
  // The hand-over first, as writing it saves the drafts, too.
  for (const way of Object.keys(page).reverse()) page[way] = 'kept'
  await act()
  const reopened = openPage()
  expect(Object.keys(reopened).filter((way) => reopened[way])).toEqual(left)
})

import { expect, test, vi } from 'vitest'
import { ref, watch } from 'vue'
import { standAllPages, standAtDepth } from '../../../tests/pages'
import { mirrorHistory } from './history'
import { closesByBack } from './overlays'
import {
  closePage,
  getCurrentPages,
  navigateBack,
  navigateTo,
  redirectTo,
  reLaunch,
  replacePage,
  topPage,
  upperPages,
} from './stack'

const entries = [{ state: null as unknown, url: '' }]
let index = 0
let onPopState = (_event: object) => {}
const reload = vi.fn()

vi.stubGlobal('window', {
  addEventListener: (_event: string, listener: typeof onPopState) => (onPopState = listener),
})
vi.stubGlobal('location', {
  get hash() {
    return entries[index].url
  },
})

const moves: number[] = []
const pushState = vi.fn((state: unknown, _title: string, url: string) => {
  entries.splice(++index, Infinity, { state, url })
})

function go(delta: number) {
  moves.push(delta)
  if (!delta) return reload()
  setTimeout(() => {
    const { state } = entries[index]
    if (!entries[index + delta]) return
    index += delta
    if (entries[index].state !== state) onPopState(entries[index])
  })
}

vi.stubGlobal('history', {
  get state() {
    return entries[index].state
  },
  get length() {
    return entries.length
  },
  replaceState: (state: unknown, _title: string, url: string) => (entries[index] = { state, url }),
  pushState,
  go,
})

/** Follows links in the iframe of the page on top. */
const followLinks = (count: number) => {
  for (let link = 0; link < count; link++) entries.splice(++index, Infinity, { ...entries[index - 1] })
}

standAllPages()
standAtDepth(1)
mirrorHistory()

const expectMirrored = () =>
  expect
    .poll(() => entries.slice(0, index + 1).map(({ url }) => url), { timeout: 15_000 })
    .toEqual(getCurrentPages().map(({ fullPath }) => `#${fullPath}`))

test('a covered page that is closed or replaced leaves no entry behind', async () => {
  standAtDepth(5)
  await expectMirrored()
  closePage(getCurrentPages()[1])
  await expectMirrored()
  replacePage(getCurrentPages()[1], '/pages/micro-page/index?id=9')
  await expectMirrored()
  expect(entries).toHaveLength(4)
})

test('the back key on a pop-up that replaces its page when it closes does not reload the app', async () => {
  standAtDepth(2)
  await expectMirrored()
  const show = ref(true)
  closesByBack(show, { page: topPage.value })
  watch(show, () => redirectTo('/pages/micro-page/index?id=9'), { flush: 'sync' })
  history.go(-1)
  await vi.waitUntil(() => !show.value)
  await expectMirrored()
  expect(getCurrentPages()).toHaveLength(2)
  expect(reload).not.toHaveBeenCalled()
})

test('a page that the browser has moved away itself does not slide out again', async () => {
  standAtDepth(2)
  await expectMirrored()
  onPopState({ ...entries[--index], hasUAVisualTransition: true })
  expect(getCurrentPages()).toHaveLength(1)
  expect(upperPages.value.filter(({ state }) => state === 'leaving')).toEqual([])
  await expectMirrored()
})

test('links followed in an iframe are left in one step', async () => {
  standAtDepth(2)
  await expectMirrored()
  followLinks(3)
  moves.length = 0
  navigateBack()
  await expectMirrored()
  expect(moves).toEqual([-4])
})

test('a way back that is too long, because the user went back in the iframe, is made good', async () => {
  standAtDepth(3)
  await expectMirrored()
  followLinks(3)
  history.go(-2)
  await vi.waitUntil(() => index === 3)
  navigateBack()
  await expectMirrored()
})

test('entries that the browser refuses are written later', async () => {
  standAtDepth(1)
  await expectMirrored()
  pushState.mockImplementationOnce(() => {
    throw new DOMException('100 times per 10 seconds', 'SecurityError')
  })
  standAtDepth(3)
  await expectMirrored()
})

test('an entry knows its place in the whole history, also when it replaces later ones', async () => {
  standAtDepth(3)
  await expectMirrored()
  history.go(-2)
  await vi.waitUntil(() => getCurrentPages().length === 1)
  standAtDepth(2)
  await expectMirrored()
  expect(entries[index].state).toMatchObject({ place: index })
})

test('an address that is typed while a page is closed opens afterwards', async () => {
  standAtDepth(4)
  await expectMirrored()
  moves.length = 0
  navigateBack()
  await vi.waitUntil(() => moves.length)
  entries.splice(++index, Infinity, { state: null, url: '#/pages/micro-page/index?id=typed' })
  onPopState(entries[index])
  await vi.waitUntil(() => topPage.value!.options.id === 'typed', { timeout: 15_000 })
  await expectMirrored()
  expect(getCurrentPages()).toHaveLength(4)
})

test('back from a login page that has replaced all others leads home, and so does back from the page after it', async () => {
  const HOME = '/pages/home/index'
  const LOGIN = '/pages/login/index'
  const GOODS = '/pages/goods/goods-detail/index?id=5016'
  const expectEntries = (...urls: string[]) =>
    expect
      .poll(() => entries.slice(0, index + 1).map(({ url }) => url.slice(1)), { timeout: 15_000 })
      .toEqual(urls)
  for (const opened of [[LOGIN], [LOGIN, GOODS]]) {
    standAtDepth(3)
    await expectMirrored()
    for (const url of opened) {
      reLaunch(url)
      await expectEntries(HOME, url)
    }
    history.go(-1)
    await expect.poll(() => topPage.value!.fullPath).toBe(HOME)
    await expectEntries(HOME)
  }
  reLaunch(GOODS)
  navigateTo(LOGIN)
  await expectEntries(HOME, GOODS, LOGIN)
  history.go(-2)
  await expect.poll(() => topPage.value!.fullPath).toBe(HOME)

  // A chooser that stands alone after a sign-in still leads to the page that has asked.
  const chooser = `/pages/user/user-address/list/index?askedBy=${encodeURIComponent(GOODS)}`
  reLaunch(chooser)
  await expectEntries(HOME, chooser)
  history.go(-1)
  await expectEntries(HOME, GOODS)
})

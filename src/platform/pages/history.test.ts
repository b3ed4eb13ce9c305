import { expect, test, vi } from 'vitest'
import { ref, watch } from 'vue'
import { standAllPages, standAtDepth } from '../../../tests/pages'
import { mirrorHistory } from './history'
import { closesByBack } from './overlays'
import { closePage, getCurrentPages, redirectTo, replacePage, topPage } from './stack'

const entries = [{ state: null as unknown, url: '' }]
let index = 0
let onPopState = () => {}
const reload = vi.fn()

vi.stubGlobal('window', {
  addEventListener: (_event: string, listener: () => void) => (onPopState = listener),
})
vi.stubGlobal('location', {
  get hash() {
    return entries[index].url
  },
})
vi.stubGlobal('history', {
  get state() {
    return entries[index].state
  },
  replaceState: (state: unknown, _title: string, url: string) => (entries[index] = { state, url }),
  pushState: (state: unknown, _title: string, url: string) =>
    entries.splice(++index, Infinity, { state, url }),
  go: (delta: number) => (delta ? setTimeout(() => ((index += delta), onPopState())) : reload()),
})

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
  closesByBack(show, topPage.value)
  watch(show, () => redirectTo('/pages/micro-page/index?id=9'), { flush: 'sync' })
  history.go(-1)
  await vi.waitUntil(() => !show.value)
  await expectMirrored()
  expect(getCurrentPages()).toHaveLength(2)
  expect(reload).not.toHaveBeenCalled()
})

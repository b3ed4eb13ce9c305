import { afterEach, beforeEach, expect, vi } from 'vitest'
import { h, nextTick, shallowRef, type Component } from 'vue'
import { reLaunch, topPage } from '@/platform/pages'
import { EventBus } from '@/store/event-bus'
import { saveToken, saveUser } from '@/store/user'
import type { Sent } from './backend'
import { mount, unmountLast } from './mount'
import { standAllPages } from './pages'

export const ok = (data: unknown) => ({ code: 0, data, ok: true })
/** A refusal that the request function resolves. */
export const REFUSED = { code: 90001, msg: '暂时不能办理' }

export const callsTo = (sent: Sent[], path: string) => sent.filter(({ url }) => url.pathname.endsWith(path))
export const opened = () => decodeURIComponent(topPage.value!.fullPath)

export function signInMember() {
  saveUser({ id: 1, erpCid: 1 })
  saveToken('token')
}

/** Every test of the file starts as a guest on a micro-page, with a clock that only `pass` moves. */
export function useMicroPage() {
  beforeEach(() => {
    vi.clearAllMocks()
    localStorage.clear()
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
    standAllPages()
    reLaunch('/pages/micro-page/index?id=1')
  })
  afterEach(() => {
    unmountLast()
    vi.useRealTimers()
  })
}

/** Moves the clock, and lets the responses that are ready arrive and render. */
export async function pass(milliseconds = 0) {
  await vi.advanceTimersByTimeAsync(milliseconds)
  for (let turn = 0; turn < 10; turn++) await new Promise((next) => setImmediate(next))
  await nextTick()
}

export async function reachBottom(times = 1) {
  for (let time = 0; time < times; time++) {
    EventBus.emit('divGoodsGroupsReachBottom', 'true')
    await pass()
  }
}

/** Mounts a block or a dialog with its record; `give` hands it another. */
export async function place(block: Component, first: object, props: object = {}, prop = 'value') {
  const value = shallowRef(first)
  const { root } = mount({ render: () => h(block, { [prop]: value.value, ...props }) })
  await pass()
  const all = (selector: string) => [...root.querySelectorAll<HTMLElement>(selector)]

  return {
    all,
    text: () => root.textContent.replace(/\s+/g, ''),
    give: (next: object) => ((value.value = next), pass()),
    /** Taps the element with this id, or the button with this text. */
    tap(target: string) {
      const [found] = target.startsWith('#')
        ? all(target)
        : all('button').filter((button) => button.textContent.includes(target))
      expect(found, target).toBeDefined()
      found.click()
      return pass()
    },
  }
}

/** A backend response that waits until `release` is called. */
export function held() {
  let release: (response: object) => void
  const response = new Promise<object>((resolve) => (release = resolve))
  return { respond: () => response, release: (result: object) => (release(result), pass()) }
}

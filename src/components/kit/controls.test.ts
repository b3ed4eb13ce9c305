import { afterEach, beforeEach, expect, test, vi } from 'vitest'
// @vitest-environment happy-dom
import { h, nextTick, ref } from 'vue'
import { showModal } from '@/platform/dialogs'
import { reLaunch, topPage } from '@/platform/pages'
import { runHooks } from '@/platform/pages/stack'
import { mount, unmountLast } from '../../../tests/mount'
import { standAllPages } from '../../../tests/pages'
import BaseStepper from './controls/BaseStepper.vue'
import CountDown from './controls/CountDown.vue'
import CodePage from './forms/CodePage.vue'

vi.mock('@/platform/dialogs')

beforeEach(() => {
  vi.mocked(showModal).mockClear()
  standAllPages()
  reLaunch('/pages/home/index')
})
afterEach(() => {
  unmountLast()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function type(field: HTMLInputElement, text: string, leave = true) {
  field.value = text
  field.dispatchEvent(new Event('input'))
  if (leave) field.dispatchEvent(new Event('blur'))
  await nextTick()
}

test('a typed quantity stays whole and within its limits', async () => {
  const numChange = vi.fn()
  const { root } = mount(BaseStepper, {
    stNum: '3',
    min: '2',
    max: 5,
    inputDisabled: false,
    onNumChange: numChange,
  })
  const field = root.querySelector('input')!

  const cases: [typed: string, shown: string, told: number | undefined, title?: string][] = [
    ['9', '5', 5, '您好，最多可购买5件'],
    ['1', '2', 2, '您好，最少需购买2件'],
    ['', '2', 2],
    ['-4', '4', 4],
    ['4.7', '4', 4],
    ['3', '3', undefined],
  ]
  for (const [typed, shown, told, title] of cases) {
    numChange.mockClear()
    vi.mocked(showModal).mockClear()
    await type(field, typed)
    expect(field.value, typed).toBe(shown)
    expect(numChange.mock.lastCall?.[0], typed).toBe(told)
    expect(vi.mocked(showModal).mock.lastCall?.[0].title, typed).toBe(title)
  }

  // The tap that leaves the field after a correction changes nothing else; the next tap does.
  const [minus, plus] = root.querySelectorAll('button')
  await type(field, '1')
  numChange.mockClear()
  plus.click()
  expect(numChange).not.toHaveBeenCalled()
  plus.click()
  expect(numChange).toHaveBeenLastCalledWith(4)
  await type(field, '3')
  minus.click()
  expect(numChange).toHaveBeenLastCalledWith(2)
})

test('at its limits the stepper goes no further, and without a limit it does', () => {
  const disabled = (props: object) => {
    const { root } = mount(BaseStepper, props)
    const buttons = [...root.querySelectorAll('button')].map((button) => button.disabled)
    unmountLast()
    return buttons
  }
  expect(disabled({ stNum: 5, min: 1, max: 5 })).toEqual([false, true])
  expect(disabled({ stNum: 1, min: 1, max: 5 })).toEqual([true, false])
  expect(disabled({ stNum: 5, min: 1, max: -1 })).toEqual([false, false])
  expect(disabled({ stNum: null, max: null })).toEqual([true, true])
})

/** The shown fields, with what stands between them. */
const timeOn = (root: Element) => root.textContent

test('a count-down shows what is left, and tells of its end two seconds after the last second', async () => {
  vi.useFakeTimers()
  const done = vi.fn()
  const { root } = mount(CountDown, { outTime: 10_000, index: 7, onCountDownDone: done })
  await nextTick()
  expect(timeOn(root)).toBe('00:00:09')
  await vi.advanceTimersByTimeAsync(8000)
  expect(timeOn(root)).toBe('00:00:01')
  await vi.advanceTimersByTimeAsync(2900)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(done).toHaveBeenCalledExactlyOnceWith(7)
})

test('days stand before the hours, and units may take the place of colons', async () => {
  const { root } = mount(CountDown, { outTime: 90_062_000, showType: 2 })
  await nextTick()
  expect(timeOn(root)).toBe('01天01时01分01秒')
})

test('a count-down that starts past its end, or without one, shows nothing and ends', async () => {
  vi.useFakeTimers()
  for (const outTime of [-5000, NaN]) {
    const done = vi.fn()
    const { root } = mount(CountDown, { outTime, onCountDownDone: done })
    await vi.advanceTimersByTimeAsync(3100)
    expect(timeOn(root)).toBe('')
    expect(done).toHaveBeenCalledOnce()
    unmountLast()
  }
})

test('beyond its end a count-down may go on, and says how far', async () => {
  vi.useFakeTimers()
  const beyond = vi.fn()
  const { root } = mount(CountDown, { outTime: 2000, negativeIsShow: true, onUpdateNegativeShow: beyond })
  await vi.advanceTimersByTimeAsync(1050)
  expect(timeOn(root)).toBe('00:00:00')
  expect(beyond).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(2000)
  expect(timeOn(root)).toBe('00:00:02')
  expect(beyond.mock.calls).toEqual([[-1000], [-2000]])
})

test('after a phone has slept the count-down is right at once', async () => {
  vi.useFakeTimers()
  const { root } = mount(CountDown, { outTime: 600_000 })
  vi.setSystemTime(Date.now() + 300_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(timeOn(root)).toBe('00:04:58')

  vi.setSystemTime(Date.now() + 900_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(timeOn(root)).toBe('00:00:00')
})

/** The browser's report of what is in sight; returns the function that changes it. */
function stubSight() {
  let see = (_isSeen: boolean) => {}
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(notify: (changes: { isIntersecting: boolean }[]) => void) {
        see = (isIntersecting) => notify([{ isIntersecting }])
      }
      observe() {}
      disconnect() {}
    },
  )
  return (isSeen: boolean) => see(isSeen)
}

test('out of sight a count-down stands still, and ends in time all the same', async () => {
  vi.useFakeTimers()
  const see = stubSight()
  const done = vi.fn()
  const { root } = mount(CountDown, { outTime: 60_000, onCountDownDone: done })
  await nextTick()
  see(false)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(timeOn(root)).toBe('00:00:58')
  see(true)
  await nextTick()
  expect(timeOn(root)).toBe('00:00:29')
  see(false)
  await vi.advanceTimersByTimeAsync(30_900)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(done).toHaveBeenCalledOnce()
})

test('a count-down that ended out of sight, while the phone slept, says so when the app is back', async () => {
  vi.useFakeTimers()
  const see = stubSight()
  const done = vi.fn()
  mount(CountDown, { outTime: 600_000, onCountDownDone: done })
  await nextTick()
  see(false)
  vi.setSystemTime(Date.now() + 900_000)
  runHooks(topPage.value!, 'show')
  await vi.advanceTimersByTimeAsync(3000)
  expect(done).toHaveBeenCalledOnce()
})

test('a password is hidden from screen readers too', () => {
  expect(mount(CodePage, { passwordShow: true }).root.querySelector('input')!.type).toBe('password')
})

test('the code is told when it is whole, and is kept while its cells are tapped', async () => {
  const change = vi.fn()
  const { root } = mount(CodePage, { onChange: change })
  const field = root.querySelector('input')!
  expect(document.activeElement).toBe(field)

  await type(field, '12a34', false)
  expect(change).not.toHaveBeenCalled()
  root.querySelectorAll<HTMLElement>('.cell')[1].click()
  await nextTick()
  expect(root.textContent).toBe('1234')

  await type(field, '1234567', false)
  await type(field, '1234568', false)
  expect(change).toHaveBeenCalledExactlyOnceWith('123456')
  field.blur()
  await nextTick()
  expect(root.textContent).toBe('')
})

test('a host that asks by name hears every digit, and empties the code by itself', async () => {
  const change = vi.fn()
  const clear = ref(true)
  const host = {
    setup: () => () => h(CodePage, { source: 'distribution', clear: clear.value, onChange: change }),
  }
  const { root } = mount(host)
  await type(root.querySelector('input')!, '12', false)
  expect(change).toHaveBeenLastCalledWith('12')
  clear.value = false
  await nextTick()
  expect(root.textContent).toBe('')
})

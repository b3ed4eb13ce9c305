import { spawn } from 'node:child_process'
import { createServer, type AddressInfo } from 'node:net'
import { onTestFinished, vi } from 'vitest'

/*
 * Drives WebKitGTK, which shares its engine with an iPhone's web view, through its own driver: plain HTTP and a display
 * in memory.
 */

async function freePort() {
  const server = createServer()
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const { port } = server.address() as AddressInfo
  await new Promise((closed) => server.close(closed))
  return port
}

/** Starts a display for this test, which chooses its own number and writes it to its third stream. */
async function startDisplay() {
  const display = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '500x900x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  onTestFinished(() => void display.kill())
  return new Promise<string>((ready, failed) => {
    display.on('error', failed).on('exit', () => failed(new Error('The display ended')))
    display.stdio[3]!.once('data', (text) => ready(String(text).trim()))
  })
}

/**
 * Runs in the page: the middle of the top page's element with this selector and text, once it stands still and nothing
 * lies over it.
 */
const FIND = `
  const [selector, text, done] = arguments
  const wordsOf = (element) =>
    element.ariaLabel ?? element.alt ?? (element.placeholder || element.textContent.trim())
  const isReady = (element) =>
    !element.disabled && element.ariaBusy !== 'true' && !element.closest('[inert]') &&
    element.checkVisibility({ visibilityProperty: true })
  const found = () =>
    [...document.querySelectorAll(selector)].findLast(
      (element) => wordsOf(element).includes(text) && isReady(element),
    )
  const placeOf = (element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    return [Math.round(x + width / 2), Math.round(y + height / 2)]
  }
  let last = ''
  const timer = setInterval(() => {
    const element = found()
    const place = element && placeOf(element)
    if (element && String(place) === last) {
      const hit = document.elementFromPoint(...place)
      // When a pop-up has just opened, it takes all taps itself.
      const isFree = hit && (element.contains(hit) || (hit.contains(element) && !hit.matches('.van-popup')))
      if (isFree) return clearInterval(timer), done(place)
      element.scrollIntoView({ block: 'center' })
    }
    last = String(place)
  }, 50)`

/** A WebKit window at the size of a phone, for this test. Its clicks are a user's; all else is done by script. */
export async function openWebKit() {
  const port = await freePort()
  const env = {
    ...process.env,
    DISPLAY: `:${await startDisplay()}`,
    // Without it, the software graphics driver can crash.
    WEBKIT_SKIA_ENABLE_CPU_RENDERING: '1',
  }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
  onTestFinished(() => void driver.kill())

  async function call<Value>(method: string, path: string, body?: object) {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body && JSON.stringify(body),
    })
    const { value } = (await response.json()) as { value: Value & { error?: string; message?: string } }
    if (!response.ok) throw new Error(`${path}: ${value.error} ${value.message}`)
    return value
  }

  await vi.waitUntil(() => call('GET', '/status').then(Boolean, () => false), { timeout: 30_000 })
  const { sessionId } = await call<{ sessionId: string }>('POST', '/session', { capabilities: {} })
  onTestFinished(async () => void (await call('DELETE', `/session/${sessionId}`).catch(() => {})))
  const post = <Value>(path: string, body: object) =>
    call<Value>('POST', `/session/${sessionId}/${path}`, body)
  await post('timeouts', { script: 60_000, pageLoad: 20_000 })
  await post('window/rect', { x: 0, y: 0, width: 390, height: 844 })

  const run = <Value>(script: string, ...args: unknown[]) => post<Value>('execute/sync', { script, args })

  return {
    run,
    open: (url: string) => post('url', { url }),

    /** Waits until an expression is true in the page, or in the one that takes its place. */
    until: (expression: string) =>
      vi.waitUntil(() => run<boolean>(`return Boolean(${expression})`).catch(() => false), {
        timeout: 60_000,
        interval: 100,
      }),

    /** Waits for an element by its label or text. */
    sees: (text: string, selector = '*') => post('execute/async', { script: FIND, args: [selector, text] }),

    async tap(text: string, selector = 'button') {
      const [x, y] = await post<[number, number]>('execute/async', { script: FIND, args: [selector, text] })
      const actions = [
        { type: 'pointerMove', duration: 0, x, y },
        { type: 'pointerDown', button: 0 },
        { type: 'pointerUp', button: 0 },
      ]
      await post('actions', { actions: [{ type: 'pointer', id: 'finger', actions }] })
    },

    /** Types into the field with this placeholder. */
    type: (placeholder: string, text: string) =>
      run(
        `const field = document.querySelector('[placeholder="' + arguments[0] + '"]')
        field.value = arguments[1]
        field.dispatchEvent(new Event('input', { bubbles: true }))`,
        placeholder,
        text,
      ),
  }
}

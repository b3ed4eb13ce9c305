import { spawn, type ChildProcess } from 'node:child_process'
import { createServer, type AddressInfo } from 'node:net'
import { vi } from 'vitest'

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

/** Starts a display, which chooses its own number and writes it to its third stream. */
async function startDisplay() {
  const display = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '500x900x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  const number = await new Promise<string>((ready, failed) => {
    display.on('error', failed).on('exit', () => failed(new Error('The display ended')))
    display.stdio[3]!.once('data', (text) => ready(String(text).trim()))
  })
  return { display, number }
}

/**
 * Runs in the page: the middle of the top page's element with this selector and text, once it stands still and nothing
 * lies over it.
 */
const FIND = `
  const [selector, text, done] = arguments
  const found = () =>
    [...document.querySelectorAll(selector)].filter((element) => {
      const words = element.ariaLabel ?? element.alt ?? (element.placeholder || element.textContent.trim())
      return words.includes(text) && element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert]')
    }).at(-1)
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
      if (hit && (element.contains(hit) || hit.contains(element))) return clearInterval(timer), done(place)
      element.scrollIntoView({ block: 'center' })
    }
    last = String(place)
  }, 50)`

/** A WebKit window at the size of a phone. Clicks are a user's; whatever else it does is done by script. */
export async function openWebKit() {
  const processes: ChildProcess[] = []
  const { display, number } = await startDisplay()
  processes.push(display)
  const port = await freePort()
  const env = {
    ...process.env,
    DISPLAY: `:${number}`,
    // Without it, the software graphics driver can crash.
    WEBKIT_SKIA_ENABLE_CPU_RENDERING: '1',
  }
  processes.push(spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' }))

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
  const post = <Value>(path: string, body: object) =>
    call<Value>('POST', `/session/${sessionId}/${path}`, body)
  await post('timeouts', { script: 60_000, pageLoad: 20_000 })
  await post('window/rect', { x: 0, y: 0, width: 390, height: 844 })

  const run = <Value>(script: string, ...args: unknown[]) => post<Value>('execute/sync', { script, args })

  return {
    run,
    open: (url: string) => post('url', { url }),

    /** Waits until an expression is true in the page. */
    until: (expression: string) =>
      vi.waitUntil(() => run<boolean>(`return Boolean(${expression})`), { timeout: 60_000, interval: 100 }),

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

    async close() {
      await call('DELETE', `/session/${sessionId}`).catch(() => {})
      for (const started of processes) started.kill()
    },
  }
}

import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { vi } from 'vitest'

/*
 * Runs the app as on a phone: Capacitor's own bridge script in the page, and a scripted native side behind it.
 */

type System = 'android' | 'ios'
type Options = Record<string, unknown>
/** By plug-in and method. What a method returns resolves the call; what it throws rejects it, with its `code`. */
type Plugins = Record<string, Record<string, (options: Options) => unknown> | undefined>

export interface Phone {
  system: System
  /** The link that launched the app. */
  launchUrl?: string
  /** Methods to add to the usual plug-ins or to replace in them. `undefined` leaves a plug-in out. */
  plugins?: Plugins
}

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Options
}

interface Shell {
  Capacitor: { fromNative(result: object): void }
  CapacitorWebFetch: typeof fetch
  playNativeCall(call: Call): Promise<object | undefined>
}

export const USER_AGENTS = {
  android:
    'Mozilla/5.0 (Linux; Android 14; Phone; wv) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/120.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
}

const BRIDGE_SCRIPTS = {
  android: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js',
  ios: 'node_modules/@capacitor/ios/Capacitor/Capacitor/assets/native-bridge.js',
}

const done = () => ({})

function usualPlugins({ launchUrl }: Phone): Plugins {
  const stored = new Map<unknown, unknown>()
  return {
    App: {
      getInfo: () => ({ version: '99.0.0', build: '9900' }),
      getLaunchUrl: () => (launchUrl ? { url: launchUrl } : undefined),
      exitApp: done,
    },
    AppLauncher: { openUrl: () => ({ completed: true }) },
    InAppBrowser: { openInWebView: done, close: done },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      keys: () => ({ keys: [...stored.keys()] }),
      get: ({ key }) => ({ value: stored.get(key) ?? null }),
      set: ({ key, value }) => void stored.set(key, value),
      remove: ({ key }) => void stored.delete(key),
    },
    SplashScreen: { hide: done },
    SystemBars: { setStyle: done },
  }
}

/** Runs in the page before the bridge script, and provides what the native web view would. */
function installShell({ system, headers }: { system: System; headers: object[] }) {
  const shell = window as unknown as Shell

  /** Sent from the page so that `page.route` sees it. As on a phone, nothing can abort it. */
  async function httpRequest({ url, method, headers, data, dataType }: Options) {
    const sent = new Headers(headers as Record<string, string>)
    let body = data as BodyInit | undefined
    if (dataType === 'formData') {
      sent.delete('Content-Type')
      body = new FormData()
      for (const { key, value, fileName, contentType } of data as Record<string, string>[]) {
        const bytes = fileName && Uint8Array.from(atob(value), (byte) => byte.charCodeAt(0))
        body.append(key, bytes ? new File([bytes], fileName, { type: contentType }) : value)
      }
    }
    const response = await shell.CapacitorWebFetch(String(url), {
      method: String(method),
      headers: sent,
      body,
    })
    const isJson = response.headers.get('Content-Type')?.startsWith('application/json')
    const content = await (isJson ? response.json() : response.text())
    return { url, status: response.status, headers: Object.fromEntries(response.headers), data: content }
  }

  async function receive(call: Call) {
    const result = await (call.pluginId === 'CapacitorHttp'
      ? httpRequest(call.options).then(
          (data) => ({ success: true, data }),
          ({ message }: Error) => ({ success: false, error: { message } }),
        )
      : shell.playNativeCall(call))
    if (result) shell.Capacitor.fromNative({ ...call, ...result })
  }

  const enabled = { isEnabled: () => true }
  Object.assign(window, {
    // Not the demo store's origin, so that requests take the bridge as they do in a release.
    WEBVIEW_SERVER_URL: 'https://localhost',
    Capacitor: { Plugins: {}, PluginHeaders: headers },
    ...(system === 'android'
      ? {
          androidBridge: { postMessage: (text: string) => receive(JSON.parse(text)) },
          CapacitorHttpAndroidInterface: enabled,
        }
      : {
          webkit: { messageHandlers: { bridge: { postMessage: receive } } },
          CapacitorNativeConfig: { httpEnabled: true },
        }),
  })
}

const headerOf = (name: string, methods: object) => ({
  name,
  methods: [
    ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
    { name: 'addListener', rtype: 'callback' },
    { name: 'removeListener', rtype: 'callback' },
  ],
})

const sides = new WeakMap<Page, ReturnType<typeof controlsOf>>()

/** The native side of a page that was opened with `phone`. */
export const nativeSide = (page: Page) => sides.get(page)!

function controlsOf(page: Page, calls: Call[], listeners: Map<string, Call>) {
  /** Sends a plug-in's event, as soon as the app listens for it. */
  async function emit(plugin: string, event: string, data: object = {}) {
    const listening = () =>
      [...listeners.values()].filter((call) => call.pluginId === plugin && call.options.eventName === event)
    await vi.waitUntil(() => listening().length, { timeout: 30_000 })
    await page.evaluate(
      (results) => results.forEach((result) => (window as unknown as Shell).Capacitor.fromNative(result)),
      listening().map((call) => ({ ...call, success: true, save: true, data })),
    )
  }

  return {
    emit,
    /** The options of every call of one method so far. */
    calls: (plugin: string, method: string) =>
      calls
        .filter((call) => call.pluginId === plugin && call.methodName === method)
        .map((call) => call.options),
    pressBack: () => emit('App', 'backButton'),
    openLink: (url: string) => emit('App', 'appUrlOpen', { url }),
    toBackground: () => emit('App', 'appStateChange', { isActive: false }),
    toFront: () => emit('App', 'appStateChange', { isActive: true }),
  }
}

/** Call before the page loads the app; `shop.open` does. */
export async function playPhone(page: Page, phone: Phone) {
  const plugins = usualPlugins(phone)
  for (const [name, methods] of Object.entries(phone.plugins ?? {})) {
    plugins[name] = methods && { ...plugins[name], ...methods }
  }
  const calls: Call[] = []
  const listeners = new Map<string, Call>()
  sides.set(page, controlsOf(page, calls, listeners))

  await page.exposeFunction('playNativeCall', async (call: Call) => {
    calls.push(call)
    if (call.methodName === 'addListener') return void listeners.set(call.callbackId, call)
    if (call.methodName === 'removeListener') return void listeners.delete(String(call.options.callbackId))
    try {
      return { success: true, data: await plugins[call.pluginId]?.[call.methodName](call.options) }
    } catch (reason) {
      const { message, code } = reason as Options
      return { success: false, error: { message, code } }
    }
  })

  // The bridge sends a GET with an absolute URL through this path of the shell's own server.
  await page.route('https://localhost/_capacitor_http_interceptor_*', async (route) => {
    const url = new URL(route.request().url()).searchParams.get('u')!
    await route.fetch({ url }).then(
      (response) => route.fulfill({ response }),
      () => route.abort(),
    )
  })

  const headers = Object.entries(plugins).flatMap(([name, methods]) =>
    methods ? headerOf(name, methods) : [],
  )
  await page.addInitScript(`if (window === top) {
    (${installShell})(${JSON.stringify({ system: phone.system, headers })});
    ${readFileSync(BRIDGE_SCRIPTS[phone.system], 'utf8')}
  }`)
}

import { Capacitor, registerPlugin } from '@capacitor/core'

/** True inside the installed app, false in a browser. */
export const isNative = Capacitor.isNativePlatform()

/** The URL at which pages find a file of the phone. */
export const localFile = (path: string) => Capacitor.convertFileSrc(path)

const plugins = new Map<string, unknown>()

/**
 * A native plug-in by its name, or undefined where this build has none. Each service of this folder that uses one
 * falls back to what a browser can do.
 */
export function nativePlugin<Plugin extends object>(name: string): Plugin | undefined {
  if (!isNative || !Capacitor.isPluginAvailable(name)) return undefined
  if (!plugins.has(name)) plugins.set(name, registerPlugin<Plugin>(name))
  return plugins.get(name) as Plugin
}

/**
 * A plug-in for what only a phone can do. Anywhere else its calls do nothing; while developing, the console shows
 * them.
 */
export function phonePlugin<Plugin extends object>(name: string): Plugin {
  const logged = (call: string) =>
    async function (...values: unknown[]) {
      if (import.meta.env.DEV) console.debug(name, call, ...values)
    }
  return (
    nativePlugin<Plugin>(name) ?? new Proxy({} as Plugin, { get: (_plugin, call: string) => logged(call) })
  )
}

/** Fire and forget: a plug-in's failure must not stop the app. */
export function fireAndForget(call: Promise<unknown> | undefined) {
  call?.catch((reason: unknown) => {
    if (import.meta.env.DEV) console.warn('native call failed', reason)
  })
}

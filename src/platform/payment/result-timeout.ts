import { onAppHide, onAppShow } from '../launch'

const TIMEOUT = 3000

/**
 * A user who switches back by hand, from a payment or a chat in another app, leaves the call without a result, and may have
 * paid or not. Resolves when they have been back in our app for three seconds and no result has come.
 */
export const resultTimeout = (call: Promise<unknown>) =>
  new Promise<void>((resolve) => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stopTimer = () => clearTimeout(timer)
    const stops = [
      stopTimer,
      onAppHide(stopTimer),
      onAppShow(() => {
        stopTimer()
        timer = setTimeout(resolve, TIMEOUT)
      }),
    ]
    const stop = () => stops.forEach((stopOne) => stopOne())
    call.then(stop, stop)
  })

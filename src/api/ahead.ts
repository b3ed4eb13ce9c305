import { getToken } from '@/store/user'
import { asksForLogin } from './errors'
import type { RequestOptions } from './request'

/**
 * Lets the launch send a page's first request while the page's code is still loading. When the page then sends the same
 * request, it gets that response. Where the early request failed without a dialog, the page's request is really sent.
 */
export function withHeadStart<Values extends unknown[], Response>(
  send: (values: Values, options?: RequestOptions) => Promise<Response>,
) {
  let ahead: { key: string; response: Promise<Response>; quiet?: boolean } | undefined
  let isTaken = false
  const keyOf = (values: Values) => JSON.stringify([getToken(), ...values])

  function request(values: Values, options?: RequestOptions) {
    if (ahead?.key !== keyOf(values)) return send(values, options)
    const { response, quiet } = ahead
    return response.catch((error: unknown) => {
      if (!quiet || asksForLogin(error)) throw error
      return send(values, options)
    })
  }

  return {
    /** Sends the request early: only once, and not if the page has sent its own already. */
    async sendAhead(values: Values, options?: RequestOptions) {
      if (isTaken) return undefined
      ahead = { key: keyOf(values), response: request(values, options), quiet: options?.quiet }
      return ahead.response
    },
    /** Called by the page. Only its first call uses the early response. */
    send(values: Values) {
      const response = request(values)
      isTaken = true
      ahead = undefined
      return response
    },
  }
}

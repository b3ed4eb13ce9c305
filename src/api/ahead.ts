import { getToken } from '@/store/user'
import { asksForLogin } from './errors'
import type { RequestOptions } from './request'

/**
 * Lets the start send a page's first request while the page itself is still loading. The page's own request for the same
 * values, under the same sign-in, takes the response over. If it failed quietly, the page sends the request again.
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
    /** Sends it once, however often it is called, and not when the page has asked already. */
    async sendAhead(values: Values, options?: RequestOptions) {
      if (isTaken) return undefined
      ahead = { key: keyOf(values), response: request(values, options), quiet: options?.quiet }
      return ahead.response
    },
    /** For the page. Its later requests are new ones. */
    send(values: Values) {
      const response = request(values)
      isTaken = true
      ahead = undefined
      return response
    },
  }
}

/*
 * How a request is sent by the browser. The first script in index.html uses this file too, so it imports nothing. That
 * script sends some requests while the browser is still loading the app, and the app takes their responses over.
 */
export interface Send {
  url: string
  method?: string
  headers?: Record<string, string>
  /** Encoded and appended to the URL. */
  query?: Record<string, string>
  body?: BodyInit
  /** Milliseconds until the call gives up. */
  timeout?: number
  signal?: AbortSignal
  /** Sends and takes cookies on another origin too. */
  withCredentials?: boolean
  /**
   * By default no stored response is taken: it may be old, as in a tab that the browser restores, or another member's, since
   * only a header names the user.
   * "reload" for what an `<img>` may have loaded before. Many hosts allow scripts to read a picture only where a script
   * asks for it, so the browser's copy would be refused.
   */
  cache?: RequestCache
  /** Keeps the request out of the error records. */
  unrecorded?: boolean
}

function withQuery(url: string, query?: Record<string, string>) {
  if (!query) return url
  // Not every server reads "+" as a blank, and then the signature would not fit.
  const text = new URLSearchParams(query).toString().replaceAll('+', '%20')
  return text ? `${url}?${text}` : url
}

const ask = ({ url, method, headers, query, body, withCredentials, cache = 'no-store', signal }: Send) =>
  fetch(withQuery(url, query), {
    method: method?.toUpperCase(),
    headers,
    body,
    credentials: withCredentials ? 'include' : 'same-origin',
    cache,
    signal,
  })

/** The first script and the app are separate bundles, so they share this record by a global name. */
const shared = globalThis as { requestsAhead?: Map<string, Promise<Response>> }

/** Requests are the same when they ask for the same as the same user. Time and signature differ each time. */
const keyOf = ({ url, method, query, headers }: Send) =>
  JSON.stringify([url, method, query, headers?.['third-session']])

/** Sends a request for the first script, and reads its text. */
export function sendAhead(request: Send) {
  const response = ask(request).then(async (response) => {
    const text = await response.text()
    return Object.assign(response, { text: async () => text })
  })
  shared.requestsAhead ??= new Map()
  shared.requestsAhead.set(keyOf(request), response)
  response.catch(() => {}) // The caller that takes it over gets the failure.
  return response
}

/** Sends a request, or takes over the response to the same one. If none came, it is sent again. */
export function fetchResponse(request: Send, signal: AbortSignal) {
  const key = shared.requestsAhead && keyOf(request)
  const ahead = key && shared.requestsAhead!.get(key)
  if (!ahead) return ask({ ...request, signal })
  shared.requestsAhead!.delete(key)
  return ahead.catch(() => ask({ ...request, signal }))
}

/** Drops the responses that nobody has taken over: they are out of date by now. */
export const forgetAhead = () => delete shared.requestsAhead

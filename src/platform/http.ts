import { manifest } from '@/config/manifest'
import { fetchResponse, type Send } from './exchange'

export interface HttpResponse {
  statusCode: number
  /** The body as JSON, or as text when it is none. */
  data: unknown
}

/** A request without a response. `errMsg` contains "interrupted" when the caller aborted it. */
export class HttpFailure extends Error {
  constructor(readonly errMsg: string) {
    super(errMsg)
  }
}

/**
 * A reload aborts the page's requests while its scripts still run. Their callers must not be told: they would show an
 * error, and treat an order that is on its way as one that was not placed. So for this long they get no answer at all.
 */
const RELOAD_TAKES = 10_000
let leftAt = -Infinity
const leave = () => (leftAt = Date.now())
for (const event of ['beforeunload', 'pagehide']) globalThis.window?.addEventListener(event, leave)

/**
 * The timeout covers the body as well: `read` runs inside it, so a stalled download ends too. Each call of `heard` by
 * `read` starts the timeout anew.
 */
export async function send<Content>(
  options: Send,
  read: (response: Response, heard: () => void) => Promise<Content>,
) {
  const { timeout, signal } = options
  const controller = new AbortController()
  const abort = () => controller.abort()
  signal?.addEventListener('abort', abort)
  if (signal?.aborted) abort()
  let timedOut = false
  let timer: ReturnType<typeof setTimeout>
  function wait() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      timedOut = true
      abort()
    }, timeout)
  }
  wait()

  async function exchange() {
    const response = await fetchResponse(options, controller.signal)
    return { statusCode: response.status, content: await read(response, wait) }
  }

  try {
    if (controller.signal.aborted) throw new Error('aborted')
    // The native shell's `fetch` ignores the signal for POST, PUT and DELETE, so the wait is ended here as well.
    const aborted = new Promise<never>((_resolve, reject) =>
      controller.signal.addEventListener('abort', reject),
    )
    return await Promise.race([exchange(), aborted])
  } catch {
    if (timedOut) throw new HttpFailure('网络超时，请检查网络')
    if (signal?.aborted) throw new HttpFailure('interrupted')
    if (Date.now() - leftAt < RELOAD_TAKES) await new Promise((stayed) => setTimeout(stayed, RELOAD_TAKES))
    throw new HttpFailure('网络连接失败，请检查网络')
  } finally {
    clearTimeout(timer!)
    signal?.removeEventListener('abort', abort)
  }
}

export interface EndedRequest {
  request: Send
  /** Milliseconds until the response, or until it was clear that none would come. */
  responseTime: number
  response?: HttpResponse
  failure?: HttpFailure
}

/** Called when any request ends; set at start-up. */
export const httpHooks = { ended: (_request: EndedRequest) => {} }

export const asText = (response: Response) => response.text()

export async function httpRequest(request: Send): Promise<HttpResponse> {
  const start = Date.now()
  const outcome = await send({ timeout: manifest.timeouts.request, ...request }, asText).then(
    ({ statusCode, content }) => ({ response: { statusCode, data: parseBody(content) } }),
    (failure: HttpFailure) => ({ failure }),
  )
  if (!request.unrecorded) httpHooks.ended({ request, responseTime: Date.now() - start, ...outcome })
  if ('failure' in outcome) throw outcome.failure
  return outcome.response
}

/** A body as JSON, or as the text that it is. */
export function parseBody(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

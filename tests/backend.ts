import { vi } from 'vitest'

export interface Sent {
  method: string
  url: URL
  query: Record<string, string>
  headers: Record<string, string>
  body: string | undefined
}

type BackendResponse = object | string | Error | ((sent: Sent) => object | string)

let requests = 0
export const requestCount = () => requests

/** Stands in for the backend: responds to each path, and keeps what it was sent. */
export function useBackend(responses: Record<string, BackendResponse> = {}, status = 200) {
  const sent: Sent[] = []
  vi.stubGlobal('fetch', async (address: string, { method, headers, body, signal }: RequestInit) => {
    const url = new URL(address, 'http://shop')
    const call = {
      method: method!,
      url,
      query: Object.fromEntries(url.searchParams),
      headers: headers as Record<string, string>,
      body: body as string | undefined,
    }
    requests++
    sent.push(call)
    signal?.throwIfAborted()
    const response = responses[url.pathname] ?? { code: 0, data: null }
    if (response instanceof Error) throw response
    const content = typeof response === 'function' ? await response(call) : response
    return new Response(typeof content === 'string' ? content : JSON.stringify(content), { status })
  })
  return sent
}

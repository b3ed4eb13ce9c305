import { createHash } from 'node:crypto'
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http'

/** Why the store does not do what it was asked; goes out as the response's code and message. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly data: unknown = null,
  ) {
    super(message)
  }
}

/** The usual refusal, with code 1. */
export function refuse(message: string): never {
  throw new Refusal(1, message)
}

export const SESSION_EXPIRED = 60001

export interface Call {
  method: string
  path: string
  headers: IncomingHttpHeaders
  query: Record<string, string>
  /** The body as it came, and as text. */
  bytes: Buffer
  text: string
}

export async function readCall(request: IncomingMessage): Promise<Call> {
  const url = new URL(request.url!, 'http://store')
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const bytes = Buffer.concat(chunks)
  return {
    method: request.method!,
    path: url.pathname,
    headers: request.headers,
    query: Object.fromEntries(url.searchParams),
    bytes,
    text: bytes.toString(),
  }
}

const isForm = ({ headers }: Call) => headers['content-type']?.startsWith('application/x-www-form-urlencoded')

/** Some endpoints take a list instead of a record, and some calls carry no JSON at all. */
export function bodyOf(call: Call): Record<string, unknown> {
  if (isForm(call)) return Object.fromEntries(new URLSearchParams(call.text))
  try {
    return JSON.parse(call.text || '{}')
  } catch {
    return {}
  }
}

const MINUTE = 60_000
const REQUEST_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/

/** The parameters as both sides sign them. */
function signedParams(call: Call) {
  const { method, query, text } = call
  if (method === 'GET' || method === 'DELETE') {
    return Object.keys(query)
      .sort()
      .map((key) => `${key}=${query[key]}`)
      .join('&')
  }
  // A form is signed as the JSON text of its record.
  return isForm(call) ? JSON.stringify(bodyOf(call)) : text || '{}'
}

/** Refuses a call that does not come from the app: every header has its say. */
export function checkCall(call: Call, signWord: string) {
  const { headers } = call
  const timestamp = String(headers.timestamp)
  const requestId = String(headers.requestid)
  if (headers['client-type'] !== 'APP' || headers['tenant-id'] !== '1') refuse('请求来源错误')
  if (!['Android', 'iOS', 'Other'].includes(String(headers.os))) refuse('请求来源错误')
  if (!(Math.abs(Date.now() - Number(timestamp)) < 10 * MINUTE)) refuse('请求已过期，请检查手机的日期和时间')
  if (!REQUEST_ID.test(requestId)) refuse('请求编号错误')

  const text = `timestamp=${timestamp}&requestId=${requestId}&params=${signedParams(call)}&securityKey=${signWord}`
  if (createHash('md5').update(text).digest('hex') !== headers.sign) refuse('签名错误')
}

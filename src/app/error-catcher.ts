import type { App, ComponentPublicInstance } from 'vue'
import { getCurrentTitle } from '@/analytics/titles'
import { appHeaders } from '@/api/call'
import { isReported } from '@/api/errors'
import { succeeded } from '@/api/parts'
import type { ApiResult } from '@/api/records/result'
import { startConfig } from '@/config/start-settings'
import { httpHooks, httpRequest, parseBody, type EndedRequest } from '@/platform/http'
import { getInstalledVersion } from '@/platform/launch'
import { getCurrentPages, type Page, type Query } from '@/platform/pages'
import { getDevice, onStrayErrors, publish, system } from '@/platform/system'
import { globalData } from '@/store/global-data'
import { maskSecrets } from '@/utils/secrets'

/*
 * Keeps what goes wrong in the app, and posts it every ten minutes: errors of components, rejections that nobody
 * handled, and requests that failed or were refused.
 */

const LIMIT = 100
const FLUSH_EVERY = 10 * 60 * 1000

type ErrorRecord = { type: string; message: string } & Record<string, unknown>

let initialised = false
let enabled = true
/** The oldest first. */
let queue: ErrorRecord[] = []
let device: Record<string, unknown> = {}

export function init(app: App) {
  if (initialised) return
  initialised = true
  device = {
    ...getDevice(),
    version: 'unknown',
    SDKVersion: system.SDKVersion || 'unknown',
    appId: globalData.appId ?? '',
    tenantId: globalData.tenantId ?? '',
    scene: globalData.scene,
    title: getCurrentTitle(),
  }
  void getInstalledVersion().then((installed) => installed && (device.version = installed.versionName))

  catchGlobalErrors(app)
  onStrayErrors({
    onError: (error) => handleError(componentError(error)),
    onRejection: catchRejection,
    ignore: isReported,
  })
  httpHooks.ended = catchRequest
  setInterval(() => void flush(), FLUSH_EVERY)
  publish('$errorHandler', { enable, disable, handleError, records: () => queue })
}

export const enable = () => void (enabled = true)
export const disable = () => void (enabled = false)

/** The query of a bank page's URL identifies its user, so it is left out. */
const withoutVisitor = ({ url, ...options }: Query) =>
  url ? { ...options, url: url.split('?')[0] } : options

const pageReference = (page?: Page) => ({
  route: page?.route ?? '没值',
  options: withoutVisitor(page?.options ?? {}),
})

/** Completes a record and keeps it, without its secrets. */
export function handleError(record: ErrorRecord) {
  const pages = getCurrentPages()
  const complete = {
    ...device,
    ...record,
    timestamp: Date.now(),
    page: pageReference(pages.at(-1)),
    forward_source: pageReference(pages.at(-2)),
  }
  queue = [...queue, maskSecrets(complete) as ErrorRecord].slice(-LIMIT)
}

/* Where errors come from */

const partsOf = (reason: unknown, otherwise: string) => {
  const { message, stack } = (reason ?? {}) as Partial<Error>
  return {
    message: message || otherwise,
    stack: stack ?? '',
    reason: reason instanceof Error ? String(reason) : reason,
  }
}

const componentError = (error: unknown, instance?: ComponentPublicInstance | null, info = '') => ({
  type: 'ComponentError',
  ...partsOf(error, 'Component Error'),
  component: instance?.$options.name ?? instance?.$options.__name ?? 'unknown',
  lifecycleHook: info,
})

function catchGlobalErrors({ config }: App) {
  const before = config.errorHandler ?? ((error) => console.error(error))
  config.errorHandler = (error, instance, info) => {
    if (isReported(error)) return
    handleError(componentError(error, instance, info))
    before(error, instance, info)
  }
}

const catchRejection = (reason: unknown, promise: Promise<unknown>) =>
  handleError({
    type: 'PromiseRejection',
    ...partsOf(reason, 'Unhandled Promise Rejection'),
    promise: String(promise),
  })

/** Codes of expected refusals, such as an order that is already open or a sign-up that is full. */
const EXPECTED_CODES = [10000, 10001, 90001, 70010, 70007]

const isRefused = ({ statusCode, data }: NonNullable<EndedRequest['response']>) => {
  const code = Number((data as ApiResult | null)?.code)
  return statusCode < 200 || statusCode >= 400 || (code > 0 && !EXPECTED_CODES.includes(code))
}

const deliveryUrl = startConfig.basePath + startConfig.errorPath

function catchRequest({ request, responseTime, response, failure }: EndedRequest) {
  // A failed delivery is retried, but not recorded, because its record would contain all the others.
  if (request.url === deliveryUrl || (response && !isRefused(response))) return
  const call = {
    url: request.url,
    method: request.method ?? 'GET',
    params: request.query ?? (typeof request.body === 'string' ? parseBody(request.body) : {}),
    responseTime,
  }
  if (!response) {
    const message = failure?.errMsg || 'Request Failed'
    return handleError({ type: 'HttpRequestFail', message, ...call, reason: { errMsg: message } })
  }
  const { statusCode } = response
  const message = `HTTP Error: ${statusCode}`
  handleError({ type: 'HttpRequestError', message, ...call, statusCode, reason: response })
}

/* Where they go */

async function flush() {
  if (!enabled || !queue.length) return
  const taken = queue
  queue = []
  if (startConfig.errorPath && !(await deliver(taken))) queue = [...taken, ...queue].slice(-LIMIT)
}

/** Bypasses `request`, so that a failure shows no dialog and an expired sign-in opens no login page. */
async function deliver(records: ErrorRecord[]) {
  const body = JSON.stringify(records)
  const call = { url: deliveryUrl, method: 'POST', headers: appHeaders(body), body }
  const response = await httpRequest(call).catch(() => undefined)
  return response?.statusCode === 200 && succeeded(response.data as ApiResult)
}

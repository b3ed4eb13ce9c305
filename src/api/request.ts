import { hideLoading, showLoading, tell } from '@/platform/dialogs'
import { httpRequest, type HttpFailure, type HttpResponse } from '@/platform/http'
import { system } from '@/platform/system'
import { getToken } from '@/store/user'
import { signedCall } from './call'
import { EXPIRED, LOGIN_FIRST, report, ReportedError, SIGN_IN_CODES } from './errors'
import { succeeded } from './parts'
import type { ApiResult } from './records/result'

const NO_CONNECTION = '网络连接错误'

/** Success, and the refusals that resolve because some callers give them a meaning. */
const HANDED_OVER = [0, 90000, 90001, 90002, 90003, 50009]

const STATUS_TEXTS: Record<number, string> = {
  404: '接口请求出错，请检查手机网络',
  502: '服务器维护中，请稍后再来',
  503: '503错误，服务未启动',
}

/** Callbacks for an expired or missing sign-in; the app sets them at start-up. */
export const loginHooks = { expired: () => {}, needed: () => {} }

const APP_CHANNELS: unknown[] = ['', 'QINGHE', 'APP']

/** Some callers send another app's channel name. It is replaced by that of the running platform. */
function rewriteChannel(data: object) {
  const record = data as { channel?: unknown }
  if (!APP_CHANNELS.includes(record.channel)) return
  record.channel = system.environment === 'wxwork' ? 'WXWORK' : 'APP'
}

export interface RequestOptions {
  /** A failure shows no dialog. It rejects all the same, so wrap the call in `attempt` to go on without it. */
  quiet?: boolean
  /** The loading indicator while the call runs: by default `requestApi` shows it, `request` doesn't. */
  showLoading?: boolean
  /** Runs when the user closes the dialog of a refused call. */
  dialogFinishCallBack?: () => void
  /** This call signs the user out. So if the session has expired already, no new sign-in is asked for. */
  endsSession?: boolean
  /** Aborted when the user no longer waits for the call. The call goes on, without its indicator and its dialog. */
  signal?: AbortSignal
  contentType?: string
}

/** For a call that the user has not asked for: it shows neither an indicator nor a failure. */
export const IN_BACKGROUND: RequestOptions = { quiet: true, showLoading: false }

const messageOf = (result: ApiResult | null) => (result?.msg ? String(result.msg) : NO_CONNECTION)

/**
 * The server writes codes as numbers or texts, and success as an empty text too. What has none is no answer of its own, but
 * the login page of a public network, or half a response: then it may have done what was asked.
 */
const codeOf = (result: ApiResult | null) => (result?.code == null ? undefined : Number(result.code))

/** Responses to quiet calls, so that `unwrap` shows no dialog either. */
const quietResults = new WeakSet<ApiResult>()

/** Asks the user to sign in if the response's code says so. `token` is the one that the call was sent with. */
export function checkSession(result: ApiResult | null, token?: string) {
  const code = codeOf(result)
  // A late response to an earlier token says nothing about the session that has started since.
  const isCurrentSession = token === getToken()
  if (EXPIRED.includes(code!)) {
    if (isCurrentSession) loginHooks.expired()
    throw new ReportedError('session过期重新登录', { code })
  }
  if (code === LOGIN_FIRST) {
    if (isCurrentSession) loginHooks.needed()
    throw new ReportedError('请先登录商城', { code })
  }
}

/** Running calls that show the loading indicator. It stays until the last of them has ended. */
let indicatedCalls = 0

export function hideLoadingIfIdle() {
  if (!indicatedCalls) void hideLoading()
}

/**
 * Sends one signed call to the backend, with the loading indicator while it runs. A failure shows a dialog and rejects
 * with a `ReportedError`. Some refusals resolve instead (see `HANDED_OVER`): `unwrap` rejects those too, and `succeeded`
 * tells them from a success.
 */
export async function requestApi<Data = unknown>(
  url: string,
  method: string,
  data?: unknown,
  options: RequestOptions = {},
): Promise<ApiResult<Data>> {
  const { quiet, dialogFinishCallBack, endsSession, signal, contentType } = options
  const hasIndicator = options.showLoading ?? true
  if (data && typeof data === 'object') rewriteChannel(data)
  if (hasIndicator) void showLoading('加载中')

  const fail = (error: ReportedError, onClosed?: () => void): never => {
    if (error.message && !quiet && !signal?.aborted) report(error, () => tell(error.message).then(onClosed))
    throw error
  }

  const call = signedCall(url, method, data, contentType)
  const token = getToken()
  let response: HttpResponse
  if (hasIndicator) indicatedCalls++
  let isIndicated = hasIndicator
  const endIndicator = () => {
    if (isIndicated) indicatedCalls--
    isIndicated = false
    hideLoadingIfIdle()
  }
  signal?.addEventListener('abort', endIndicator)
  try {
    response = await httpRequest(call)
  } catch (cause) {
    return fail(new ReportedError(`接口请求出错：${(cause as HttpFailure).errMsg}`, { cause }))
  } finally {
    endIndicator()
  }

  const result = response.data as ApiResult<Data> | null
  const code = codeOf(result)
  const { statusCode: status } = response
  if (status !== 200) {
    // Some servers say by the status, too, that the sign-in has run out. No other status ends the session.
    if (status === 401) checkSession(result, endsSession ? undefined : token)
    const words = STATUS_TEXTS[status]
    // Many servers give a refusal an HTTP status of its own. It then has a code and their words. What a gateway responds says
    // nothing of what was asked.
    const isRefusal = code && result?.msg && !words && status !== 504 && !SIGN_IN_CODES.includes(code)
    const error = { code: isRefusal ? code : undefined, cause: response }
    return fail(new ReportedError(words ?? messageOf(result), error))
  }

  checkSession(result, endsSession ? undefined : token)
  if (!HANDED_OVER.includes(code!)) {
    return fail(new ReportedError(messageOf(result), { code }), dialogFinishCallBack)
  }
  if (quiet) quietResults.add(result!)
  return result!
}

/** As `requestApi`, without the loading indicator. */
export const request = <Data = unknown>(
  url: string,
  method: string,
  data?: unknown,
  options?: RequestOptions,
) => requestApi<Data>(url, method, data, { showLoading: false, ...options })

/**
 * The `data` of a response with code 0. Any other response shows its `msg` in a dialog and rejects, and so does one that
 * calls itself not `ok`, as refusals of the marketing service may in spite of their code.
 */
export async function unwrap<Data>(
  call: Promise<ApiResult<Data> | undefined> | ApiResult<Data> | undefined,
): Promise<Data> {
  const result = await call
  if (!result) throw new ReportedError(NO_CONNECTION)
  if (succeeded(result) && result.ok !== false) return result.data
  const error = new ReportedError(messageOf(result), { code: codeOf(result) })
  if (!quietResults.has(result)) report(error, () => tell(error.message))
  throw error
}

import { appConfig } from '@/config/settings'
import { hideLoading, showLoading as showLoadingSign, showModal } from '@/platform/dialogs'
import { HttpFailure, httpRequest, uploadFile, type HttpAnswer, type Upload } from '@/platform/http'
import { system } from '@/platform/system'
import { getToken, getUserInfo } from '@/store/user'
import type { ApiResult } from './records/result'
import { canonicalText, mergeQuery, signedHeaders } from './signature'

const JSON_TYPE = 'application/json'
const NO_CONNECTION = '网络连接错误'

const EXPIRED = [60001, 60002]
const LOGIN_FIRST = 60003
/** Success, and the answers whose code the caller reads himself. */
const HANDED_OVER = [0, 90000, 90001, 90002, 90003, 50009]

const STATUS_TEXTS: Record<number, string> = {
  404: '接口请求出错，请检查手机网络',
  502: '服务器维护中，请稍后再来',
  503: '503错误，服务未启动',
}

/** What the app does when a sign-in has run out, or one is needed; set at its start. */
export const loginHooks = { expired: () => {}, needed: () => {} }

const OS = { android: 'Android', ios: 'iOS', other: 'Other' }

const userHeaders = () => {
  const user = getUserInfo()
  return {
    'client-type': 'APP',
    'app-id': user?.appId ?? '',
    'tenant-id': String(appConfig.tenantId),
    'third-session': getToken(),
    user_id: String(user?.id ?? ''),
  }
}

/** The headers of every call: who calls from which app, and the signature over its parameters. */
export const appHeaders = (params: string, contentType = JSON_TYPE) => ({
  ...userHeaders(),
  os: OS[system.platform],
  'Content-Type': contentType,
  ...signedHeaders(params),
})

const APP_CHANNELS: unknown[] = ['', 'QINGHE', 'APP']

/** Callers name the channel loosely; the record goes out with that of the running platform. */
function rewriteChannel(data: object) {
  const record = data as { channel?: unknown }
  if (!APP_CHANNELS.includes(record.channel)) return
  record.channel = system.environment === 'wxwork' ? 'WXWORK' : 'APP'
}

/** The wire form of the data: the query of a GET or DELETE, the body of any other method. */
function encode(url: string, method: string, data: unknown, contentType: string) {
  if (['get', 'GET', 'delete', 'DELETE'].includes(method)) {
    const query = mergeQuery(url, data)
    return { url: url.split('?')[0], query, params: canonicalText(query), body: undefined }
  }
  const text = typeof data === 'string' ? data : JSON.stringify(data ?? {})
  const form = () => new URLSearchParams(mergeQuery('', data)).toString()
  const body = data === undefined || data === null ? undefined : contentType === JSON_TYPE ? text : form()
  return { url, query: undefined, params: text, body }
}

/**
 * Sends one signed call to the backend and resolves with its answer. A failure is told to the user and rejects;
 * with `errModalHide` it is told to nobody and resolves with nothing.
 */
export async function request<Data = unknown>(
  url: string,
  method: string,
  data?: unknown,
  showLoading?: boolean,
  errModalHide?: false,
  dialogFinishCallBack?: () => void,
  contentType?: string,
): Promise<ApiResult<Data>>
export async function request<Data = unknown>(
  url: string,
  method: string,
  data: unknown,
  showLoading: boolean | undefined,
  errModalHide: boolean | undefined,
  dialogFinishCallBack?: () => void,
  contentType?: string,
): Promise<ApiResult<Data> | undefined>
export async function request<Data>(
  url: string,
  method: string,
  data?: unknown,
  showLoading = false,
  errModalHide = false,
  dialogFinishCallBack?: () => void,
  contentType = JSON_TYPE,
): Promise<ApiResult<Data> | undefined> {
  if (data && typeof data === 'object') rewriteChannel(data)
  if (showLoading) void showLoadingSign('加载中')

  /** Tells the user, unless the caller asked not to, and gives up. */
  const fail = (text: string, reason: unknown, closed?: () => void) => {
    if (errModalHide) return undefined
    if (text) void showModal({ title: '提示', content: text, showCancel: false }).then(closed)
    throw reason
  }

  const { params, ...call } = encode(appConfig.basePath + url, method, data, contentType)
  let answer: HttpAnswer
  try {
    answer = await httpRequest({
      ...call,
      method,
      headers: appHeaders(params, contentType),
      withCredentials: true,
    })
  } catch (failure) {
    const { errMsg } = failure as HttpFailure
    return fail(errMsg && !errMsg.includes('interrupted') ? `接口请求出错：${errMsg}` : '', failure)
  } finally {
    void hideLoading()
  }

  const result = answer.data as ApiResult<Data> | null
  const message = result?.msg ? String(result.msg) : NO_CONNECTION
  if (answer.statusCode !== 200) {
    return fail(STATUS_TEXTS[answer.statusCode] ?? message, answer.statusCode === 404 ? undefined : answer)
  }

  const code = codeOf(result)
  if (EXPIRED.includes(code)) {
    loginHooks.expired()
    throw 'session过期重新登录'
  }
  if (code === LOGIN_FIRST) {
    loginHooks.needed()
    throw '请先登录商城'
  }
  return HANDED_OVER.includes(code) ? result! : fail(message, message, dialogFinishCallBack)
}

/** The server writes codes as numbers or texts, and success as an empty text too. */
const codeOf = (result: ApiResult | null) =>
  result?.code === undefined || result.code === null ? NaN : Number(result.code)

export interface RequestRecord {
  url?: string
  method?: string
  data?: unknown
  showLoading?: boolean
  errModalHide?: boolean
  dialogFinishCallBack?: () => void
  contentType?: string
}

/** The same call from one record. Unlike `request`, it shows the loading indicator unless told not to. */
export function requestApi<Data = unknown>(
  call: RequestRecord & { errModalHide?: false },
): Promise<ApiResult<Data>>
export function requestApi<Data = unknown>(call: RequestRecord): Promise<ApiResult<Data> | undefined>
export function requestApi<Data>({
  url = '/',
  method = 'get',
  data,
  showLoading = true,
  errModalHide = false,
  dialogFinishCallBack,
  contentType = JSON_TYPE,
}: RequestRecord) {
  return request<Data>(url, method, data, showLoading, errModalHide, dialogFinishCallBack, contentType)
}

/** Uploads files to the backend, unsigned; answers with the text that the server returned. */
export async function uploadRequest({ url, formData = {}, ...files }: Omit<Upload, 'headers'>) {
  const form = { channel: '', ...formData }
  if (APP_CHANNELS.includes(form.channel)) form.channel = 'APP'
  try {
    return await uploadFile({
      ...files,
      url: appConfig.basePath + url,
      headers: userHeaders(),
      formData: form,
      withCredentials: true,
    })
  } finally {
    void hideLoading()
  }
}

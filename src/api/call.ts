import { requestConfig } from '@/config/request-settings'
import { system } from '@/platform/device'
import { getToken, getUserInfo } from '@/store/user'
import { canonicalText, mergeQuery, signedHeaders } from './signature'

/* How a call to the backend is sent. index.html's first script uses this file too: import only small ones. */

export const JSON_TYPE = 'application/json'

const OS = { android: 'Android', ios: 'iOS', other: 'Other' }

export const userHeaders = () => {
  const user = getUserInfo()
  return {
    'client-type': 'APP',
    'app-id': user?.appId ?? '',
    'tenant-id': String(requestConfig.tenantId),
    'third-session': getToken(),
    user_id: String(user?.id ?? ''),
  }
}

/** The headers of every call: the user, the app, and the signature of the parameters. */
export const appHeaders = (params: string, contentType = JSON_TYPE) => ({
  ...userHeaders(),
  os: OS[system.platform],
  'Content-Type': contentType,
  ...signedHeaders(params),
})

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

export function signedCall(url: string, method: string, data?: unknown, contentType = JSON_TYPE) {
  const { params, ...call } = encode(requestConfig.basePath + url, method, data, contentType)
  return { ...call, method, headers: appHeaders(params, contentType), withCredentials: true }
}

import { requestConfig } from '@/config/request-settings'
import type { HttpFailure } from '@/platform/http'
import { uploadFile, type Upload } from '@/platform/transfers'
import { globalData } from '@/store/global-data'
import { getToken, getUserInfo } from '@/store/user'
import { parseJson } from '@/utils/values'
import { userHeaders } from './call'
import { ReportedError, SIGN_IN_CODES } from './errors'
import { succeeded } from './parts'
import type { ApiResult } from './records/result'
import { checkSession, hideLoadingIfIdle } from './request'

/** Sends files to the backend, unsigned, with headers of the caller's own. Resolves with the body as a text. */
async function sendFiles(upload: Upload) {
  const token = getToken()
  const response = await uploadFile(upload)
  checkSession(parseJson<ApiResult>(response.data) ?? null, token)
  return response
}

/** Sends files to the backend, unsigned, with the app's headers. Resolves with the body as a text. */
export async function uploadRequest(url: string, files: Upload['files']) {
  try {
    return await sendFiles({
      url: requestConfig.basePath + url,
      headers: userHeaders(),
      formData: { channel: 'APP' },
      files,
      withCredentials: true,
    })
  } finally {
    hideLoadingIfIdle()
  }
}

const appHeaders = () => ({ 'client-type': 'APP', 'tenant-id': String(requestConfig.tenantId) })
const programHeaders = () => ({ 'client-type': 'MA', 'app-id': getUserInfo()?.appId ?? '' })
/** They name the program that runs, not the one in which the user has registered. */
const hostHeaders = () => ({ 'client-type': 'MA', 'app-id': globalData.appId ?? '' })

/** The server's folder and the headers that it expects, for each use of a picture. */
const USES = {
  avatar: { dir: 'headimg/', headers: appHeaders },
  appraisal: { dir: 'goods/appraises/', headers: programHeaders },
  questionnaire: { dir: 'headimg/', headers: hostHeaders },
}

export type PictureUse = keyof typeof USES

/** Uploads a picked picture, unsigned, and resolves with its URL. Rejects with the response body as the message. */
export async function uploadPicture(
  filePath: string,
  use: PictureUse,
  signal?: AbortSignal,
): Promise<string> {
  const { dir, headers } = USES[use]
  const { statusCode, data } = await sendFiles({
    url: `${requestConfig.basePath}/mallapi/file/upload`,
    formData: { fileType: 'image', dir },
    files: { file: filePath },
    headers: { ...headers(), 'third-session': getToken() },
    signal,
  })
  const link = parseJson(data)?.link
  if (statusCode !== 200 || !link || typeof link !== 'string') throw new Error(data)
  return link
}

const REFUSED = '1'

/**
 * Sends both sides of an ID card to the bank's review, unsigned, and to nowhere else. Resolves with the reason of a
 * refusal. Without the bank's word it rejects: the photos may have arrived all the same.
 */
export async function uploadIdPhotos(photos: {
  idAPath: string
  idBPath: string
}): Promise<{ refusal?: string }> {
  const { statusCode, data } = await sendFiles({
    url: `${requestConfig.basePath}/mallapi/purseUser/authentication`,
    files: photos,
    // WeChat tells only a mini program its app id.
    headers: { 'client-type': 'MA', 'app-id': '', 'third-session': getToken() },
  }).catch((cause: HttpFailure) => {
    throw new ReportedError(cause.errMsg, { cause })
  })
  const result = parseJson(data) as ApiResult | undefined
  if (statusCode === 200 && succeeded(result)) return {}
  const mustSignIn = SIGN_IN_CODES.includes(Number(result?.code))
  const reason = mustSignIn ? undefined : result?.msg
  if (reason || String(result?.code) === REFUSED) return { refusal: reason ?? '' }
  throw new ReportedError('')
}

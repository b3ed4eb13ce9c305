import { appConfig } from '@/config/settings'
import { uploadFile } from '@/platform/http'
import { getToken, getUserInfo } from '@/store/user'
import { parseJson } from '@/utils/values'

const appHeaders = () => ({ 'client-type': 'APP', 'tenant-id': String(appConfig.tenantId) })
const programHeaders = () => ({ 'client-type': 'MA', 'app-id': getUserInfo()?.appId ?? '' })

/** The server's folder and the headers that it expects, for each use of a picture. */
const USES = {
  avatar: { dir: 'headimg/', headers: appHeaders },
  appraisal: { dir: 'goods/appraises/', headers: programHeaders },
  questionnaire: { dir: 'headimg/', headers: programHeaders },
}

export type PictureUse = keyof typeof USES

/** Uploads a picked picture, unsigned, and resolves with its URL. Rejects with the response body as the message. */
export async function uploadPicture(
  filePath: string,
  use: PictureUse,
  signal?: AbortSignal,
): Promise<string> {
  const { dir, headers } = USES[use]
  const { statusCode, data } = await uploadFile({
    url: `${appConfig.basePath}/mallapi/file/upload`,
    filePath,
    formData: { fileType: 'image', dir },
    headers: { ...headers(), 'third-session': getToken() },
    signal,
  })
  const link = parseJson(data)?.link
  if (statusCode !== 200 || !link || typeof link !== 'string') throw new Error(data)
  return link
}

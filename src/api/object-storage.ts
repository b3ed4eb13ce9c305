import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import { appConfig } from '@/config/settings'
import type { HttpFailure } from '@/platform/http'
import { pickedFile, uploadFile as sendForm } from '@/platform/transfers'
import { newRequestId } from './signature'

/*
 * Pictures go straight into the group's bucket, by a form that carries a signed policy, and are served by the image
 * host from then on.
 */

const MINUTE = 60_000
const POLICY_LASTS = 30 * MINUTE
const CREDENTIALS_LAST = 60 * MINUTE
const LARGEST = 100 * 1024 * 1024

type StorageCredentials = typeof appConfig.storage & { expire: number }

let storageCredentials: StorageCredentials | undefined

/** Asynchronous, so that the server can hand the keys out one day. */
async function getCredentials() {
  if (!storageCredentials || Date.now() >= storageCredentials.expire - MINUTE) {
    storageCredentials = { ...appConfig.storage, expire: Date.now() + CREDENTIALS_LAST }
  }
  return storageCredentials
}

const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

/** Allows any key and type in the bucket, for half an hour. */
export function signPolicy({
  bucket,
  accessKeySecret,
}: Pick<StorageCredentials, 'bucket' | 'accessKeySecret'>) {
  const document = JSON.stringify({
    expiration: new Date(Date.now() + POLICY_LASTS).toISOString(),
    conditions: [
      { bucket },
      ['starts-with', '$key', ''],
      ['content-length-range', 0, LARGEST],
      ['starts-with', '$Content-Type', ''],
    ],
  })
  const policy = base64(utf8ToBytes(document))
  return { policy, signature: base64(hmac(sha1, utf8ToBytes(accessKeySecret), utf8ToBytes(policy))) }
}

/** A local file: its URL, or the record of a picker. */
export type LocalFile = string | { path?: string; url?: string }

async function uploadOne(item: LocalFile, dir: string) {
  const credentials = await getCredentials()
  const { bucket, endpoint, customDomain, accessKeyId, uploadUrl } = credentials
  const host = `https://${bucket}.${endpoint}`
  const file = await pickedFile(typeof item === 'string' ? item : (item.path ?? item.url ?? ''))
  const key = `${dir}/${newRequestId()}.${file.name.split('.').pop()}`
  const { policy, signature } = signPolicy(credentials)

  const { statusCode, data } = await sendForm({
    url: uploadUrl || host,
    formData: { key, policy, OSSAccessKeyId: accessKeyId, signature, 'Content-Type': '' },
    files: { file },
  }).catch((reason: HttpFailure) => {
    throw new Error(`上传请求失败：${reason.message}`)
  })
  if (statusCode !== 204) {
    // A refusal quotes the request, and an error may end up in a record.
    const response = [accessKeyId, policy, signature].reduce(
      (text, secret) => text.replaceAll(secret, '***'),
      data,
    )
    throw new Error(`上传失败，状态码：${statusCode}，响应：${response}`)
  }
  return `${customDomain || host}/${key}`
}

/** Uploads local files one after another, and resolves with their public URLs. The first failure ends it. */
export function uploadFile(files: LocalFile, dir?: string): Promise<string>
export function uploadFile(files: LocalFile[], dir?: string): Promise<string[]>
export async function uploadFile(files: LocalFile | LocalFile[], dir = 'mall') {
  if (!Array.isArray(files)) return uploadOne(files, dir)
  const urls: string[] = []
  for (const file of files) urls.push(await uploadOne(file, dir))
  return urls
}

/** Kept for many photos at once: the same in batches, whose files are uploaded at the same time. */
export function uploadFilesParallel(files: LocalFile, dir?: string, batchSize?: number): Promise<string>
export function uploadFilesParallel(files: LocalFile[], dir?: string, batchSize?: number): Promise<string[]>
export async function uploadFilesParallel(files: LocalFile | LocalFile[], dir = 'mall', batchSize = 3) {
  if (!Array.isArray(files)) return uploadOne(files, dir)
  const urls: string[] = []
  while (urls.length < files.length) {
    const batch = files.slice(urls.length, urls.length + batchSize)
    urls.push(...(await Promise.all(batch.map((file) => uploadOne(file, dir)))))
  }
  return urls
}

import { manifest } from '@/config/manifest'
import { encodedUrl } from './data-url'
import type { Send } from './exchange'
import { asText, send } from './http'
import { isNative } from './native'
import { system } from './system'

export interface Upload extends Pick<Send, 'url' | 'headers' | 'timeout' | 'signal' | 'withCredentials'> {
  /** URL of a picked file, or the file itself, sent under `name`. */
  filePath?: string
  file?: Blob
  name?: string
  /** Several files, each under a field of its own. */
  files?: { name: string; file?: Blob; uri?: string }[]
  formData?: Record<string, string>
}

/** Sends files as a multipart form; returns the body as the text that came. */
export async function uploadFile({
  filePath,
  file,
  name = 'file',
  files = [],
  formData = {},
  ...call
}: Upload) {
  const body = new FormData()
  for (const [field, value] of Object.entries(formData)) body.append(field, value)
  for (const each of files) body.append(each.name, each.file ?? (await pickedFile(each.uri!)))
  const single = file ?? (filePath ? await pickedFile(filePath) : undefined)
  if (single) body.append(name, single)

  const { statusCode, content } = await send(
    { timeout: manifest.timeouts.upload, ...call, method: 'POST', body },
    asText,
  )
  return { statusCode, data: content }
}

let pickedCount = 0

/** A picked picture under a file name with its extension: as a bare blob it would be sent as "blob". */
export async function pickedFile(url: string) {
  const content = await (await fetch(url)).blob()
  const type = content.type.startsWith('image/') ? content.type : 'image/jpeg'
  const extension = /\/(\w+)/.exec(type)![1].replace('jpeg', 'jpg')
  return new File([content], `${Date.now()}-${++pickedCount}.${extension}`, { type })
}

/** The iPhone's shell hands a download over as a whole: until then nothing tells whether data is coming. */
const comesWhole = isNative && system.platform === 'ios'

/**
 * Fetches a file; the URL it returns serves the file for the rest of this run. It may take long, and gives up after
 * `timeout` without any data.
 */
export async function downloadFile({
  timeout = manifest.timeouts.download,
  ...call
}: Pick<Send, 'url' | 'timeout' | 'signal'>) {
  const silence = comesWhole ? manifest.timeouts.download : timeout
  const request: Send = { ...call, url: encodedUrl(call.url), timeout: silence, cache: 'reload' }
  const { statusCode, content } = await send(request, (response, heard) => {
    const watched = new TransformStream<Uint8Array, Uint8Array>({
      transform(data, controller) {
        heard()
        controller.enqueue(data)
      },
    })
    return new Response(response.body?.pipeThrough(watched), response).blob()
  })
  return { statusCode, tempFilePath: URL.createObjectURL(content) }
}

import { manifest } from '@/config/manifest'
import { downloadUrl } from './data-url'
import type { Send } from './exchange'
import { asText, send } from './http'
import { isNative } from './native'
import { system } from './system'

export interface Upload extends Pick<Send, 'url' | 'headers' | 'signal' | 'withCredentials'> {
  /** Each file, or the URL of a picked one, by the name of its field. */
  files: Record<string, Blob | string>
  formData?: Record<string, string>
}

/** Sends files as a multipart form; returns the body as the text that came. */
export async function uploadFile({ files, formData = {}, ...call }: Upload) {
  const body = new FormData()
  for (const [field, value] of Object.entries(formData)) body.append(field, value)
  for (const [field, file] of Object.entries(files))
    body.append(field, typeof file === 'string' ? await pickedFile(file) : file)

  const { statusCode, content } = await send(
    { ...call, method: 'POST', body, timeout: manifest.timeouts.upload },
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
  const request: Send = { ...call, url: downloadUrl(call.url), timeout: silence, cache: 'reload' }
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

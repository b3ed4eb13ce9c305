import { onScopeDispose, readonly, ref } from 'vue'
import { isReported } from '@/api/errors'
import { uploadPicture, type PictureUse } from '@/api/uploads'
import { hideLoading, showActionSheet, showLoading, tell } from '@/platform/dialogs'
import { lighterPicture } from '@/platform/files'
import { chooseImages, type PictureSource } from '@/platform/picker'

const SOURCES: PictureSource[] = ['camera', 'album']

/** Offers the camera and the album. */
export async function askForSource(): Promise<PictureSource | undefined> {
  const choice = await showActionSheet(['拍摄', '从相册选择'])
  return choice === undefined ? undefined : SOURCES[choice]
}

interface PickOptions {
  /** How many pictures may still be added. */
  count?: number
  /** Takes the picture from here; without it the user is asked. */
  source?: PictureSource
}

/** Picks and uploads pictures. A form must not be sent while `uploading`. Uploads end with their component. */
export function usePictureUpload(use: PictureUse) {
  const uploading = ref(false)
  const lifetime = new AbortController()
  const { signal } = lifetime
  onScopeDispose(() => lifetime.abort())

  async function upload(pictures: string[]) {
    uploading.value = true
    void showLoading('上传中')
    // One after another, as an open photo takes much memory.
    const files: string[] = []
    for (const picture of pictures) files.push(await lighterPicture(picture))
    const results = await Promise.allSettled(files.map((file) => uploadPicture(file, use, signal)))
    uploading.value = false
    void hideLoading()
    if (signal.aborted) return []

    const reasons = results.flatMap((result) =>
      result.status === 'rejected' ? [result.reason as Error] : [],
    )
    const failure = reasons.find((reason) => !isReported(reason))
    if (failure) void tell(`上传失败：${failure.message}`)
    return results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []))
  }

  /** Resolves with the URLs of the pictures that arrived, in the order picked. Failures are shown to the user. */
  async function pickAndUpload({ count = 1, source }: PickOptions = {}): Promise<string[]> {
    if (uploading.value || count < 1) return []
    source ??= await askForSource()
    const pictures = source && !signal.aborted ? await chooseImages(source, count) : []
    return pictures.length ? upload(pictures) : []
  }

  return { uploading: readonly(uploading), pickAndUpload }
}

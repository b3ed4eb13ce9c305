import { onScopeDispose, readonly, ref } from 'vue'
import { isReported } from '@/api/errors'
import { uploadPicture, type PictureUse } from '@/api/uploads'
import { hideLoading, showActionSheet, showLoading, tell } from '@/platform/dialogs'
import { lighterPicture, openPhoto } from '@/platform/files'
import { HttpFailure } from '@/platform/http'
import { isNative } from '@/platform/native'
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

/**
 * The form whose photos the phone has yet to hand over. An iPhone answers only the last of two picks, so the first would keep
 * its form waiting for good.
 */
let waitingForm: AbortSignal | undefined

/** Picks and uploads pictures. A form must not be sent while `uploading`. Uploads end with their component. */
export function usePictureUpload(use: PictureUse) {
  const uploading = ref(false)
  const lifetime = new AbortController()
  const { signal } = lifetime

  function begin() {
    uploading.value = true
    void showLoading('上传中')
  }

  function end() {
    if (uploading.value) void hideLoading()
    uploading.value = false
  }

  onScopeDispose(() => {
    lifetime.abort()
    end()
  })

  async function upload(pictures: string[]) {
    begin()
    const links: string[] = []
    let failure: unknown
    // One after another: an open photo takes much memory, and on a weak line nine at once would all run out of time.
    for (const picture of pictures) {
      try {
        // Few phones show a HEIC, and a browser may hand one over: it would be an empty place to everybody.
        await openPhoto(picture)
        links.push(await uploadPicture(await lighterPicture(picture), use, signal))
      } catch (reason) {
        failure ??= reason
        // Without a connection or a sign-in, the others would fail as well.
        if (reason instanceof HttpFailure || isReported(reason)) break
      }
    }
    if (signal.aborted) return []
    if (failure && !isReported(failure)) void tell(`上传失败：${(failure as Error).message}`)
    return links
  }

  /** Resolves with the URLs of the pictures that arrived, in the order picked. Failures are shown to the user. */
  async function pickAndUpload({ count = 1, source }: PickOptions = {}): Promise<string[]> {
    if (uploading.value || waitingForm?.aborted === false || count < 1) return []
    source ??= await askForSource()
    if (!source || signal.aborted) return []
    // A phone closes its picker long before it hands the photos over: it converts them, or fetches them from its cloud. An
    // old browser never tells that none was picked.
    if (isNative) {
      begin()
      waitingForm = signal
    }
    const pictures = await chooseImages(source, count)
    waitingForm = undefined
    const links = pictures.length && !signal.aborted ? await upload(pictures) : []
    end()
    return links
  }

  return { uploading: readonly(uploading), pickAndUpload }
}

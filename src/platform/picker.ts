import { showToast } from './dialogs'
import { nativePlugin } from './native'

interface CameraPlugin {
  getPhoto(options: { source: 'CAMERA' | 'PHOTOS'; resultType: 'uri' }): Promise<{ webPath?: string }>
  pickImages(options: { limit: number }): Promise<{ photos: { webPath: string }[] }>
}

export type PictureSource = 'camera' | 'album'

/**
 * The browser's own chooser; resolves with no files when it is closed. Its input stays in the document until then, as
 * Safari may otherwise free it and never answer.
 */
function pickFiles(options: { capture?: string; multiple?: boolean }) {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' }, options)
  input.hidden = true
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    input.onchange = input.oncancel = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.click()
  })
}

export const pickPictureFile = async (source: PictureSource) =>
  (await pickFiles(source === 'camera' ? { capture: 'environment' } : {})).at(0)

const FAILURES = { camera: '拍照失败', album: '选择图片失败' }

/**
 * The plug-in rejects when the user cancels, when the app may not use the camera or the photos, and when it can't read the
 * photo, as one that an iPhone has only in iCloud.
 */
const explainRefusal = (source: PictureSource) => (reason?: { message?: string }) => {
  if (reason?.message?.includes('denied')) void showToast('请先在手机设置中允许使用相机和照片')
  else if (!reason?.message?.includes('cancelled')) void showToast(FAILURES[source])
  return undefined
}

/** Lets the user take or pick a picture. Returns its URL for this run, or undefined when they don't. */
export async function chooseImage(source: PictureSource): Promise<string | undefined> {
  const plugin = nativePlugin<CameraPlugin>('Camera')
  if (plugin) {
    const photo = plugin.getPhoto({ source: source === 'camera' ? 'CAMERA' : 'PHOTOS', resultType: 'uri' })
    return (await photo.catch(explainRefusal(source)))?.webPath
  }
  const file = await pickPictureFile(source)
  return file && URL.createObjectURL(file)
}

/** Like `chooseImage`, for up to `count` pictures of the album. The camera takes one at a time. */
export async function chooseImages(source: PictureSource, count: number): Promise<string[]> {
  if (source === 'camera' || count === 1) {
    const picture = await chooseImage(source)
    return picture ? [picture] : []
  }
  const plugin = nativePlugin<CameraPlugin>('Camera')
  // Browsers and older Androids let the user pick any number, so the rest is cut off here.
  if (!plugin)
    return (await pickFiles({ multiple: true })).slice(0, count).map((file) => URL.createObjectURL(file))
  const picked = await plugin.pickImages({ limit: count }).catch(explainRefusal(source))
  return (picked?.photos ?? []).slice(0, count).map(({ webPath }) => webPath)
}

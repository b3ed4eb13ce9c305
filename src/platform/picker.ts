import { nativePlugin } from './native'

interface CameraPlugin {
  getPhoto(options: { source: 'CAMERA' | 'PHOTOS'; resultType: 'uri' }): Promise<{ webPath?: string }>
}

export type PictureSource = 'camera' | 'album'

/** The browser's own chooser; nothing when it is closed without a picture. */
export function pickPictureFile(source: PictureSource) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = 'image/*'
  if (source === 'camera') input.capture = 'environment'
  return new Promise<File | undefined>((picked) => {
    input.onchange = input.oncancel = () => picked(input.files?.[0])
    input.click()
  })
}

/** Lets the user take or pick a picture. Answers with its address for this run, or nothing when he does not. */
export async function chooseImage(source: PictureSource): Promise<string | undefined> {
  const plugin = nativePlugin<CameraPlugin>('Camera')
  if (plugin) {
    const photo = plugin.getPhoto({ source: source === 'camera' ? 'CAMERA' : 'PHOTOS', resultType: 'uri' })
    // It rejects when the user leaves it.
    return (await photo.catch(() => undefined))?.webPath
  }
  const file = await pickPictureFile(source)
  return file && URL.createObjectURL(file)
}

import { isNative, nativePlugin } from './native'
import { system } from './system'

interface Album {
  identifier: string
  name: string
}

interface MediaPlugin {
  getAlbums(): Promise<{ albums: Album[] }>
  createAlbum(album: { name: string }): Promise<void>
  savePhoto(photo: { path: string; albumIdentifier?: string }): Promise<unknown>
}

/** On Android an app can only save pictures into an album of its own, which is made here if needed. */
async function ownAlbum(media: MediaPlugin, name: string) {
  const find = async () => (await media.getAlbums()).albums.find((album) => album.name === name)
  const album = await find()
  if (album) return album.identifier
  await media.createAlbum({ name })
  return (await find())?.identifier
}

/** Shown when a picture could not be saved, mostly because the app has no permission for the album. */
export const SAVE_FAILED = '保存失败，请检查相册权限'

/** Saves a drawn picture to the phone's photos; a browser downloads it as a file. */
export async function savePicture(dataUrl: string, albumName: string) {
  const media = nativePlugin<MediaPlugin>('Media')
  if (media) {
    // For an album an iPhone wants the right to all photos. Without one it only asks whether the app may add some.
    const albumIdentifier = system.platform === 'android' ? await ownAlbum(media, albumName) : undefined
    return void (await media.savePhoto({ path: dataUrl, albumIdentifier }))
  }
  if (isNative) throw new Error('no album')
  const link = document.createElement('a')
  link.href = dataUrl
  link.download = `${albumName}.png`
  link.click()
}

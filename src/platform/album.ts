import { isNative, nativePlugin } from './native'

interface Album {
  identifier: string
  name: string
}

interface MediaPlugin {
  getAlbums(): Promise<{ albums: Album[] }>
  createAlbum(album: { name: string }): Promise<void>
  savePhoto(photo: { path: string; albumIdentifier?: string }): Promise<unknown>
}

/** Android keeps the pictures of an app in albums of its own. */
async function ownAlbum(media: MediaPlugin, name: string) {
  const find = async () => (await media.getAlbums()).albums.find((album) => album.name === name)
  const album = await find()
  if (album) return album.identifier
  await media.createAlbum({ name })
  return (await find())?.identifier
}

/** What to say when a drawn picture could not be saved: most often the app may not use the album. */
export const SAVE_FAILED = '保存失败，请检查相册权限'

/** Keeps a drawn picture among the phone's photos; a browser saves it as a file. */
export async function savePicture(dataUrl: string, albumName: string) {
  const media = nativePlugin<MediaPlugin>('Media')
  if (media)
    return void (await media.savePhoto({ path: dataUrl, albumIdentifier: await ownAlbum(media, albumName) }))
  if (isNative) throw new Error('no album')
  const link = document.createElement('a')
  link.href = dataUrl
  link.download = `${albumName}.png`
  link.click()
}

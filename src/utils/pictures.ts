import { appConfig } from '@/config/settings'
import { fetchAsDataUrl, keepPicture } from '@/platform/files'

/** The URL of an image on the image host. */
export const imgUrl = (path: string) => appConfig.imgUrl + path.replace(/^\//, '')

export const imgUrlToBase64 = fetchAsDataUrl
export const getBase64ImageUrl = (base64: string) => `data:image/png;base64,${base64.replace(/\s/g, '')}`

/** Makes a file of a Base64 picture, for canvases; a damaged picture never gets one. */
export const base64src = (base64: string, made: (path: string) => void) =>
  void keepPicture(getBase64ImageUrl(base64)).then(made, () => {})

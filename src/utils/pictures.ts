import { appConfig } from '@/config/settings'
import { fetchAsDataUrl } from '@/platform/files'

/** The address of an image on the image host. */
export const imgUrl = (path: string) => appConfig.imgUrl + path.replace(/^\//, '')

export const imgUrlToBase64 = fetchAsDataUrl
export const getBase64ImageUrl = (base64: string) => `data:image/png;base64,${base64.replace(/\s/g, '')}`

import { fetchAsDataUrl } from '@/platform/data-url'
import { keepPicture } from '@/platform/files'

/* Not in pictures.ts, because the app's start loads that. */

/** Kept for posters that are drawn by native code, which takes no URLs. */
export const imgUrlToBase64 = fetchAsDataUrl
export const getBase64ImageUrl = (base64: string) => `data:image/png;base64,${base64.replace(/\s/g, '')}`

/** Kept for codes that come as a Base64 text and are drawn into a poster; a damaged one never gets a file. */
export const base64src = (base64: string, made: (path: string) => void) =>
  void keepPicture(getBase64ImageUrl(base64)).then(made, () => {})

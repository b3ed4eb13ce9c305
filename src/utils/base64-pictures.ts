import { fetchAsDataUrl } from '@/platform/data-url'
import { keepPicture } from '@/platform/files'

/* Not in pictures.ts, because the app's start loads that. */

/** Kept for posters that are drawn by native code, which takes no URLs. */
export const imgUrlToBase64 = fetchAsDataUrl
/** For a Base64 text that may be such a URL already. */
export const getBase64ImageUrl = (base64: string) =>
  `data:image/png;base64,${base64.replace(/^data:[^,]*,|\s/g, '')}`

/** Makes a file of a code that comes as a Base64 text, so that a poster can show it. Rejects a damaged one. */
export const base64src = (base64: string, made: (path: string) => void) =>
  keepPicture(getBase64ImageUrl(base64)).then(made)

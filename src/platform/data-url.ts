/**
 * A URL with all encoded that it may not hold as it is. Browsers see to that themselves, but an iPhone's shell looks for a
 * "+" in place of a blank, and before iOS 17 refuses such a URL. A backslash stays, as browsers make it a slash.
 */
export const encodedUrl = (url: string) =>
  url.trim().replace(/[^\w!#$%&'()*+,./:;=?@\\~-]+/g, encodeURIComponent)

/** Where a file is downloaded from: by `https:`, like what pages show (index.html), whose rule native code doesn't know. */
export const downloadUrl = (url: string) =>
  encodedUrl(url).replace(/^http:/i, globalThis.location?.protocol === 'http:' ? '$&' : 'https:')

/** A picture or file as a base64 data text, as canvases and uploads take it. */
export async function fetchAsDataUrl(url: string): Promise<string> {
  const sent = downloadUrl(url)
  // Every goods page draws pictures, so the browser's copies are used where it hands them out. See `cache` in exchange.ts.
  const response = await fetch(sent).catch(() => fetch(sent, { cache: 'reload' }))
  const file = await response.blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

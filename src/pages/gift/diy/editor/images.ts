import { computed, shallowReactive } from 'vue'
import { openPhoto, releaseFile } from '@/platform/files'
import { downloadFile } from '@/platform/transfers'

/** Without any data: a large photo may take long. */
const TIMEOUT = 10_000
const isRemote = (url: string) => /^https?:\/\//.test(url)

/** The local copy of a network picture. */
export async function downloadNetworkImage(url: string) {
  const { statusCode, tempFilePath } = await downloadFile({ url, timeout: TIMEOUT })
  if (statusCode === 200) return tempFilePath
  releaseFile(tempFilePath)
  throw new Error(`下载失败，状态码: ${statusCode}`)
}

interface LoadedImage {
  /** The local file. */
  path: string
  picture: HTMLImageElement
}

/** The pictures of one canvas, each fetched once. `loading` holds those that the user waits for. */
export function createImages() {
  const cache = new Map<string, LoadedImage>()
  const promises = new Map<string, Promise<LoadedImage>>()
  const loading = shallowReactive(new Set<string>())

  async function fetchImage(url: string): Promise<LoadedImage> {
    const path = isRemote(url) ? await downloadNetworkImage(url) : url
    return { path, picture: await openPhoto(path) }
  }

  /** Rejects when the picture can't be had. Without `showLoading` it doesn't count as loading. */
  function load(url: string, { showLoading = true } = {}): Promise<LoadedImage> {
    const held = cache.get(url)
    if (held) return Promise.resolve(held)
    const running = promises.get(url)
    if (running) return running

    const promise = fetchImage(url)
      .then((image) => {
        // The cache may have been emptied meanwhile.
        if (promises.get(url) === promise) cache.set(url, image)
        else if (image.path !== url) releaseFile(image.path)
        return image
      })
      .finally(() => {
        if (promises.get(url) !== promise) return
        promises.delete(url)
        loading.delete(url)
      })
    promises.set(url, promise)
    if (showLoading) loading.add(url)
    return promise
  }

  function clear() {
    for (const [url, { path }] of cache) if (path !== url) releaseFile(path)
    cache.clear()
    promises.clear()
    loading.clear()
  }

  return {
    load,
    clear,
    get: (url: string | undefined) => (url ? cache.get(url)?.picture : undefined),
    get size() {
      return cache.size
    },
    isLoading: (url: string | undefined) => Boolean(url && loading.has(url)),
    loadingCount: computed(() => loading.size),
  }
}

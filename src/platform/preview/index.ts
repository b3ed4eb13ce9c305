import { showOverPage } from '../over-page'

type Url = string | null | undefined

/** Shows pictures full screen, to swipe through and zoom. `current` is the first one shown: its index or its URL. */
export async function previewImage(urls: Url | Url[], current: number | string = 0) {
  const all = [urls].flat()
  const images = all.filter(Boolean)
  if (!images.length) return
  const index = typeof current === 'number' ? current : Math.max(0, all.indexOf(current))
  const start = Math.min(all.slice(0, index).filter(Boolean).length, images.length - 1)
  await showOverPage(() => import('./PicturePreview.vue'), { images, start })
}

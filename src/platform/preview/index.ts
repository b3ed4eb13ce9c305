import { showOverPage } from '../over-page'

type Url = string | null | undefined

/**
 * Shows pictures full screen, to swipe through and zoom. `current` is the first one shown: its index or its URL. A code that
 * may be replaced meanwhile comes as a function: the view follows it, and closes when it is gone.
 */
export async function previewImage(urls: Url | Url[] | (() => Url), current: number | string = 0) {
  const listed = () => [typeof urls === 'function' ? urls() : urls].flat()
  const pictures = () => listed().filter(Boolean)
  const [all, images] = [listed(), pictures()]
  if (!images.length) return
  const index = typeof current === 'number' ? current : Math.max(0, all.indexOf(current))
  const start = Math.min(all.slice(0, index).filter(Boolean).length, images.length - 1)
  await showOverPage(() => import('./PicturePreview.vue'), { pictures, start })
}

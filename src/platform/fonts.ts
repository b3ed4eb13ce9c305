import { promiseTimeout } from '@vueuse/core'
import { readonly, shallowRef } from 'vue'

export interface Font {
  /** The name under which styles and canvases use it. */
  family: string
  url: string
  weight?: string
  style?: string
  display?: FontDisplay
}

const TIMEOUT = 15_000

const fonts = new Map<string, { url: string; face: FontFace; loaded: Promise<unknown> }>()
const count = shallowRef(0)

/** Changes whenever a font has loaded. Canvases watch it, as they don't redraw their text by themselves. */
export const loadedFonts = readonly(count)

/**
 * Registers a font for texts and canvases; each file is fetched once. It rejects when the file can't be read, or after
 * a while: a font that arrives later than that is used all the same.
 */
export async function loadFont({ family, url, weight = 'normal', style = 'normal', display = 'swap' }: Font) {
  const held = fonts.get(family)
  if (held?.url !== url) {
    if (held) document.fonts.delete(held.face)
    const face = new FontFace(family, `url('${url.replace(/['\\]/g, encodeURIComponent)}')`, {
      weight,
      style,
      display,
    })
    const loaded = face.load().then(
      () => {
        if (fonts.get(family)?.face !== face) return
        document.fonts.add(face)
        count.value++
      },
      (reason) => {
        // It can be asked for again.
        if (fonts.get(family)?.face === face) fonts.delete(family)
        throw reason
      },
    )
    fonts.set(family, { url, face, loaded })
  }

  const late = promiseTimeout(TIMEOUT).then(() => {
    throw new Error('加载超时')
  })
  await Promise.race([fonts.get(family)!.loaded, late])
}

import { promiseTimeout } from '@vueuse/core'
import { readonly, shallowRef } from 'vue'
import { releaseFile } from './files'
import { isNative } from './native'
import { downloadFile } from './transfers'

export interface Font {
  /** The name under which styles and canvases use it. */
  family: string
  url: string
  weight?: string
  style?: string
  display?: FontDisplay
}

const TIMEOUT = 15_000

interface HeldFont {
  url: string
  /** As soon as it has loaded. */
  face?: FontFace
  loaded: Promise<unknown>
}

const fonts = new Map<string, HeldFont>()
const count = shallowRef(0)

/** Changes whenever a font has loaded. Canvases watch it, as they don't redraw their text by themselves. */
export const loadedFonts = readonly(count)

/** Web views read fonts only from hosts that allow it to the app's own origin. Native code needs no permission. */
async function loadFace(make: (source: string) => FontFace, url: string) {
  try {
    return await make(url).load()
  } catch (reason) {
    if (!isNative) throw reason
    const { tempFilePath } = await downloadFile({ url })
    return await make(tempFilePath)
      .load()
      .finally(() => releaseFile(tempFilePath))
  }
}

/**
 * Registers a font for texts and canvases; each file is fetched once. It rejects when the file can't be read, or after
 * a while: a font that arrives later than that is used all the same.
 */
export async function loadFont({ family, url, weight = 'normal', style = 'normal', display = 'swap' }: Font) {
  const held = fonts.get(family)
  if (held?.url !== url) {
    if (held?.face) document.fonts.delete(held.face)
    const make = (source: string) =>
      new FontFace(family, `url('${source.replace(/['\\]/g, encodeURIComponent)}')`, {
        weight,
        style,
        display,
      })
    const loaded = loadFace(make, url).then(
      (face) => {
        if (fonts.get(family) !== font) return
        document.fonts.add((font.face = face))
        count.value++
      },
      (reason) => {
        // It can be asked for again.
        if (fonts.get(family) === font) fonts.delete(family)
        throw reason
      },
    )
    const font: HeldFont = { url, loaded }
    fonts.set(family, font)
  }

  const late = promiseTimeout(TIMEOUT).then(() => {
    throw new Error('加载超时')
  })
  await Promise.race([fonts.get(family)!.loaded, late])
}

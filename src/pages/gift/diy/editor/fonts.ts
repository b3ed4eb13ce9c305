import type { CardPaster } from '@/api/card-faces'
import { loadFont, type Font } from '@/platform/fonts'

/** A font of the catalogue, under the name by which texts use it. */
export interface TextFont extends CardPaster, Pick<Font, 'weight' | 'style' | 'display'> {
  family: string
}

export const withFamilies = (fonts: CardPaster[]): TextFont[] =>
  fonts.map((font, index) => ({ ...font, family: `fontFamily${index}` }))

/** Registers all fonts at the same time, and reports how that went. One that fails holds none of the others up. */
export async function loadFonts(list: TextFont[]) {
  const results = await Promise.all(
    list.map((font) =>
      loadFont({ ...font, url: font.fontUrl ?? '' }).then(
        () => ({ ...font, success: true, message: '加载成功' }),
        (reason: Error | undefined) => ({ ...font, success: false, error: reason?.message || '加载失败' }),
      ),
    ),
  )
  const loaded = results.filter(({ success }) => success).length
  const failed = results.length - loaded
  return { success: failed === 0, total: results.length, loaded, failed, results }
}

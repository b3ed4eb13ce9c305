import type { SkinPicture, WaterTemplate } from '@/api/records/water-tree'
import { readStorage, writeStorage } from '@/platform/storage'

/** The game's look for pages and dialogs outside its home: the skin of the game that was opened last. */
const KEY = 'waterTemplate'

export const storedSkin = (): WaterTemplate => readStorage(KEY) ?? {}
export const keepSkin = (skin: WaterTemplate) => writeStorage(KEY, skin)

export const skinPicture = (skin: WaterTemplate | null | undefined, name: SkinPicture) =>
  skin?.templateComponent?.[name] || undefined

/** The word for the game's currency. */
export const currencyOf = (skin: WaterTemplate | null | undefined) => skin?.tip2 ?? ''

/** "1", "2" or "3", whichever way the server writes it. */
export const skinType = (skin: WaterTemplate | null | undefined) =>
  String(skin?.templateComponent?.TemplateType ?? '')

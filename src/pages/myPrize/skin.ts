import type { WaterTemplate } from '@/api/records/water-tree'
import { skinType } from '@/components/paradise/skin'

const BACKGROUNDS: Record<string, string | undefined> = { 1: '#F4FAF1', 2: '#DDFDFF' }

/** The page's colour under the growth game's skin, or without one. */
export const backgroundOf = (skin: WaterTemplate) => BACKGROUNDS[skinType(skin)] ?? '#f2f2f2'

/** Only the sky of the third skin is a night. */
export const barInkOf = (skin: WaterTemplate) => (skinType(skin) === '3' ? '#ffffff' : '#1c1c1f')

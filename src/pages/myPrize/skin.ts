import type { WaterTemplate } from '@/api/records/water-tree'
import { skinType } from '@/components/paradise/skin'

const BACKGROUNDS: Record<string, string | undefined> = { 1: '#F4FAF1', 2: '#DDFDFF' }

/** The page's colour under the growth game's skin, or without one. */
export const backgroundOf = (skin: WaterTemplate) => BACKGROUNDS[skinType(skin)] ?? '#f2f2f2'

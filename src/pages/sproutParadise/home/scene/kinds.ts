import type { WaterTemplate } from '@/api/records/water-tree'
import { currencyOf, skinType } from '@/components/paradise/skin'
import { imgUrl } from '@/utils/pictures'

/** The three skins are one scene; this is where they differ. */
export interface SceneKind {
  name: 'PlantTrees' | 'MakeSnowman' | 'NianBeast'
  /** What the whole prize costs: a verb, the amount, the currency. */
  goal: [verb: string, unit: string]
  spent: [verb: string, unit: string]
  /** The stage's name when the server gives none. */
  unnamed: string
  track: string
  /** What is tapped to water, and whether it goes while it pours. */
  control: string
  pours: boolean
  /** Behind the numbers on the control. */
  edge: string
  /** What drifts through the air. */
  air: 'petals' | 'snow' | 'sparks'
}

/** How the beast is hit: what flies at it, and how it looks then. */
export const HIT_PICTURES = [imgUrl('paradise/nian-beast-fly.png'), imgUrl('paradise/nian-beast-explode.png')]

const KINDS: Record<string, (word: string) => SceneKind> = {
  1: () => ({
    name: 'PlantTrees',
    goal: ['浇', '滴水'],
    spent: ['已浇水', '滴'],
    unnamed: '树苗',
    track: '#694a35',
    control: '浇水',
    pours: true,
    edge: '#a81a24',
    air: 'petals',
  }),
  2: () => ({
    name: 'MakeSnowman',
    goal: ['集', '雪球'],
    spent: ['已堆雪球', '个'],
    unnamed: '雪堆',
    track: '#3aa2f6',
    control: '堆雪球',
    pours: false,
    edge: '#2563b8',
    air: 'snow',
  }),
  3: (word) => ({
    name: 'NianBeast',
    goal: ['集', word],
    spent: ['已集', word],
    unnamed: '缝隙',
    track: '#694a35',
    control: `放${word}`,
    pours: true,
    edge: '#8f1022',
    air: 'sparks',
  }),
}

/** The scene of a skin; undefined for one that the app does not know. */
export const sceneKindOf = (skin: WaterTemplate): SceneKind | undefined =>
  KINDS[skinType(skin)]?.(currencyOf(skin))

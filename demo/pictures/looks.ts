import type { ShopKey } from '../shops'

interface Look {
  /** The shop in one word. */
  label: string
  /** What it says this season. */
  title: string
  line: string
  /** From dark to light. */
  colours: [string, string, string]
  /** Its drawings, the most important first. */
  art: [string, string, string]
}

/** How each shop dresses its banners, posters and doors. */
// prettier-ignore
export const looks: Record<ShopKey, Look> = {
  beauty: { label: '美妆', title: '冬日润泽', line: '护肤彩妆，专柜正品', colours: ['#5b2733', '#b4616f', '#edb9b0'], art: ['lotion-bottle', 'lipstick', 'rose'] },
  women: { label: '女装', title: '当季新装', line: '羊毛与羊绒，轻而暖', colours: ['#4a3626', '#a07a56', '#e6d2b5'], art: ['coat', 'handbag', 'scarf'] },
  sport: { label: '运动', title: '开年动起来', line: '跑鞋球具，第二件八折', colours: ['#12283f', '#2d5f8d', '#8fc1dd'], art: ['running-shoe', 'basketball', 'badminton'] },
  home: { label: '家居', title: '把家过成诗', line: '一盏灯，一壶茶，一株绿', colours: ['#26382d', '#56765f', '#c2d2b4'], art: ['teapot', 'potted-plant', 'candle'] },
  food: { label: '食集', title: '年货先备起来', line: '产地直采，同城当天送达', colours: ['#5a3212', '#b8742c', '#f1c983'], art: ['teacup-without-handle', 'tangerine', 'cookie'] },
  tech: { label: '数码', title: '数码潮品', line: '以旧换新，到店即取', colours: ['#2c2a3f', '#5b4b8a', '#c9b6e4'], art: ['headphone', 'camera', 'watch'] },
  kids: { label: '母婴', title: '母婴童趣', line: '柔软安心，陪他长大', colours: ['#7a4a12', '#d8912e', '#f9e2a2'], art: ['teddy-bear', 'baby-bottle', 'kite'] },
}

export const lookOf = (shop: string): Look | undefined => looks[shop as ShopKey]

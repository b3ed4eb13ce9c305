import type { Spacing, Units } from '@/api/records/blocks'
import type { Amount, Id } from '@/api/records/result'

/** The card of a flash-sale, bargain or group-buy block. Its sizes are in px. */
export interface SaleCardValue {
  title?: string
  titleColor?: string
  titleSize?: Units
  subtitle?: string
  subtitleColor?: string
  subtitleSize?: Units
  background?: string
  backgroundImg?: string
}

export interface SeckillValue extends SaleCardValue, Spacing {
  /** The hall to show; without one, the first current hall that has goods. */
  seckillId?: Id
  /** 2: a grid; anything else: one row. */
  showType?: number | string
  lineSpacing?: Units
}

interface Offer {
  id: Id
  name?: string
  picUrl?: string
}

export interface BargainValue extends SaleCardValue {
  pageSpacing?: Units
  goodsList?: (Offer & { bargainPrice?: Amount; groupMarkUrl?: string[] })[]
}

export interface GrouponValue extends SaleCardValue {
  pageSpacing?: Units
  goodsList?: (Offer & { grouponPrice?: Amount; grouponNum?: Amount; launchNum?: Amount })[]
}

/** Tracking labels of the form "查看…" and "点击查看…". */
export const viewTrack = (id: string, name: string) => ({ id, name, content: `点击${name}` })

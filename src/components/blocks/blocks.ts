import type { Component } from 'vue'
import DivGoodsRow from './divGoodsRow.vue'
import DivHead from './divHead.vue'
import DivImageList from './divImageList.vue'

export interface Block {
  component: Component
  /** A bar: it is told whether it stands first on the page and whether the page offers a way back. */
  isBar?: boolean
  /** Pictures: it is told whether it stands on the first screen. */
  isPictured?: boolean
}

/** The blocks of designed pages by the type name in their record. A type that does not stand here draws nothing. */
export const blocks: Partial<Record<string, Block>> = {
  headdivComponent: { component: DivHead, isBar: true },
  goodsRowComponent: { component: DivGoodsRow },
  imageListComponent: { component: DivImageList, isPictured: true },
}

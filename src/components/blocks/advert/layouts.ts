import { defineAsyncComponent, type Component } from 'vue'
import DivHotHorizontalZone from './DivHotHorizontalZone.vue'
import DivHotSwiper from './DivHotSwiper.vue'
import OneLineOne from './OneLineOne.vue'
import SeckillHot from './SeckillHot.vue'

interface Layout {
  component: Component
  /** Its background where the record names none. */
  plain?: string
}

const WHITE = 'var(--card)'
export const BANNER: Layout = { component: DivHotSwiper, plain: WHITE }
/** The tabbed layouts are never on the first screen of the home tab, so they load on demand. */
export const LAYOUTS = new Map<string | undefined, Layout>([
  ['horizontalLine', { component: DivHotHorizontalZone }],
  ['oneLineOne', { component: OneLineOne }],
  ['tabSwiper', { component: defineAsyncComponent(() => import('./DivTabSwiper.vue')), plain: WHITE }],
  ['tabAnchor', { component: defineAsyncComponent(() => import('./DivTabAnchor.vue')), plain: WHITE }],
  ['seckillHotZone', { component: SeckillHot }],
])

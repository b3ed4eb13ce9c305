import { defineAsyncComponent, h, type AsyncComponentLoader, type Component } from 'vue'
import DivHotHorizontalZone from './DivHotHorizontalZone.vue'
import DivHotSwiper from './DivHotSwiper.vue'
import OneLineOne from './OneLineOne.vue'
import SeckillHot from './SeckillHot.vue'

interface Layout {
  component: Component
  /** The background colour if the record has none. */
  plain?: string
}

const WHITE = 'var(--card)'
export const BANNER: Layout = { component: DivHotSwiper, plain: WHITE }

/** Shown while a layout loads. Its class makes the blocks below wait, as they do for a picture without a size. */
const placeholder = () => h('i', { class: 'bone natural', style: { height: '100vh' } })

const onDemand = (loader: AsyncComponentLoader) =>
  defineAsyncComponent({ loader, loadingComponent: placeholder, delay: 0 })

/** The tabbed layouts are never on the first screen of the home tab, so they load on demand. */
export const LAYOUTS = new Map<string | undefined, Layout>([
  ['horizontalLine', { component: DivHotHorizontalZone }],
  ['oneLineOne', { component: OneLineOne }],
  ['tabSwiper', { component: onDemand(() => import('./DivTabSwiper.vue')), plain: WHITE }],
  ['tabAnchor', { component: onDemand(() => import('./DivTabAnchor.vue')), plain: WHITE }],
  ['seckillHotZone', { component: SeckillHot }],
])

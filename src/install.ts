import type { App } from 'vue'
import { vTrack } from '@/analytics/v-track'
import { $isResolve, $onLaunched } from '@/app/launched'
import CuCustom from '@/components/bars/CuCustom.vue'
import FormatPrice from '@/components/prices/FormatPrice.vue'
import PriceHandle from '@/components/prices/PriceHandle.vue'
import { $EventBus } from '@/store/event-bus'
import { store } from '@/store/store'
import {
  bankCard,
  formatImg360,
  formatImg750,
  fourNums,
  onlyFourBank,
  phoneEncryption,
  rounding,
  saleNumFilter,
} from '@/utils/filters'
import { imgUrl } from '@/utils/pictures'
import { noMultipleClicks } from '@/utils/timing'

/** What every template may use without importing it. */
const shared = {
  bankCard,
  formatImg360,
  formatImg750,
  fourNums,
  onlyFourBank,
  phoneEncryption,
  rounding,
  saleNumFilter,
  $imgUrl: imgUrl,
  $EventBus,
  $noMultipleClicks: noMultipleClicks,
  $onLaunched,
  $isResolve,
  $store: store,
}

type Shared = typeof shared

declare module 'vue' {
  interface ComponentCustomProperties extends Shared {}
  interface GlobalComponents {
    CuCustom: typeof CuCustom
    FormatPrice: typeof FormatPrice
    PriceHandle: typeof PriceHandle
  }
  interface GlobalDirectives {
    vTrack: typeof vTrack
  }
}

export function install(app: App) {
  app
    .component('CuCustom', CuCustom)
    .component('FormatPrice', FormatPrice)
    .component('PriceHandle', PriceHandle)
    .directive('track', vTrack)
  Object.assign(app.config.globalProperties, shared)
}

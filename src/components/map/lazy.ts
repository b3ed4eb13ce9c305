import { defineAsyncComponent } from 'vue'
import MapFailed from './MapFailed.vue'

/** The map for pages that stand without it: it is larger than all the rest of them. */
export const LazyMapView = defineAsyncComponent({
  loader: () => import('./MapView.vue'),
  errorComponent: MapFailed,
})

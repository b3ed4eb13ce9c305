import { defineAsyncComponent } from 'vue'
import MapFailed from './MapFailed.vue'

/** The map as an async component: its chunk is larger than any page that uses it. */
export const LazyMapView = defineAsyncComponent({
  loader: () => import('./MapView.vue'),
  errorComponent: MapFailed,
})

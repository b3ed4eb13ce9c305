import { inject, watch, type InjectionKey, type Ref } from 'vue'

export const SHEET: InjectionKey<Ref<boolean>> = Symbol('sheet')

/** Calls the listener whenever the sheet around the component closes. */
export function onSheetClosed(closed: () => void) {
  const show = inject(SHEET, undefined)
  if (show) watch(show, (shown) => shown || closed(), { flush: 'sync' })
}

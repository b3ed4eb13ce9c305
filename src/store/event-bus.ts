import { createHub } from '@/platform/hub'

/** The hub that any module may use, and the one that components reach as `$EventBus`: two separate hubs. */
export const EventBus = createHub()
export const $EventBus = createHub()

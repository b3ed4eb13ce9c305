import { onScopeDispose } from 'vue'
import { createHub, type Hub } from '@/platform/hub'

/** The hub that any module may use, and the one that components reach as `$EventBus`: two separate hubs. */
export const EventBus = createHub()
export const $EventBus = createHub()

/** Listens for as long as the calling component lives. */
export function useEvent<Payload = void>(
  hub: Hub,
  event: string,
  handler: (payload: Payload, from?: unknown) => void,
) {
  onScopeDispose(hub.on(event, handler))
}

import { onScopeDispose } from 'vue'
import type { Id } from '@/api/records/result'
import { createHub, type Hub, type Listener } from '@/platform/hub'

/* Two separate hubs, each with its events in alphabetical order. */

interface ModuleEvents {
  'dialog:showNortheastActivity': void
  /** The designed page on top was scrolled to its end. */
  divGoodsGroupsReachBottom: 'true'
  /** Makes the inflation games of the sender's page load their state again. */
  divSwell: void
  refreshMessage: void
  refreshNewCustomerDialog: void
  /** The home tab is about to be seen again: its blocks refresh their goods. */
  showcompons: void
  /** The user leaves for home to play the red-packet rain. */
  wantsRain: void
}

export const EventBus = createHub<ModuleEvents>()

interface ComponentEvents {
  /** With the activity's type. The sender names its page. */
  handleNyRedPacket: Id
  /** The address form has saved or deleted an address. */
  updateAddress: void
}

export const $EventBus = createHub<ComponentEvents>()

/** Listens for as long as the calling component lives. */
export function useEvent<Events, Name extends keyof Events>(
  hub: Hub<Events>,
  event: Name,
  listener: Listener<Events[Name]>,
) {
  onScopeDispose(hub.on(event, listener))
}

import type { Page, PageScroll } from './pages/stack'

/** `from` is the sender's page, for events that are meant for one page only. */
export type Listener<Payload> = (payload: Payload, from?: Page) => unknown

type EmitArguments<Payload> = undefined extends Payload
  ? [payload?: Payload, from?: Page]
  : [payload: Payload, from?: Page]

/** An event hub. `Events` maps the name of each event to its payload. */
export interface Hub<Events> {
  /** Listens until the returned function is called. */
  on<Name extends keyof Events>(event: Name, listener: Listener<Events[Name]>): () => void
  emit<Name extends keyof Events>(event: Name, ...values: EmitArguments<Events[Name]>): void
}

export function createHub<Events>(): Hub<Events> {
  const listeners = new Map<keyof Events, Set<Listener<never>>>()

  return {
    on(event, listener) {
      const ofEvent = listeners.get(event) ?? new Set()
      listeners.set(event, ofEvent.add(listener))
      return () => ofEvent.delete(listener)
    },

    emit(event, ...[payload, from]) {
      for (const listener of [...(listeners.get(event) ?? [])]) listener(payload as never, from)
    },
  }
}

interface AppEvents {
  /** The goods of an order are in the cart again. */
  boughtAgain: void
  /** Lines of the cart have become an order. */
  cartOrdered: void
  /** A group-relay order was placed. */
  creatJielongOrder: void
  showBottomBar: void
  /** The number of lines in the cart has changed. */
  updateCart: void
  vonPageScroll: PageScroll
}

/** The app-wide hub. */
export const appEvents = createHub<AppEvents>()

type Handler = (payload: never, from?: unknown) => void

/** An event hub: what is sent on one hub is heard only by that hub's listeners. */
export function createHub() {
  const handlers = new Map<string, Set<Handler>>()

  return {
    /** Listens until the returned function is called. `from` is the sender's page, where it names one. */
    on<Payload = void>(event: string, handler: (payload: Payload, from?: unknown) => void): () => void {
      const listeners = handlers.get(event) ?? new Set()
      handlers.set(event, listeners.add(handler))
      return () => listeners.delete(handler)
    },

    emit(event: string, payload?: unknown, from?: unknown) {
      for (const handler of [...(handlers.get(event) ?? [])]) handler(payload as never, from)
    },

    has: (event: string) => (handlers.get(event)?.size ?? 0) > 0,
  }
}

export type Hub = ReturnType<typeof createHub>

/** The app-wide channel: `updateCart`, `showBottomBar`, `vonPageScroll` and their like. */
export const appEvents = createHub()

export type Off = () => void
type Listener<Payload> = (payload: Payload) => void

export interface EventBus<Table> {
  /** Listens until the returned function is called. */
  on<Name extends keyof Table>(name: Name, listener: Listener<Table[Name]>): Off
  once<Name extends keyof Table>(name: Name, listener: Listener<Table[Name]>): Off
  /** Removes this listener of the event, or every one when none is given. */
  off<Name extends keyof Table>(name: Name, listener?: Listener<Table[Name]>): void
  emit<Name extends keyof Table>(name: Name, payload: Table[Name]): void
}

/**
 * A bus over one typed table of events. Listeners run in the order in which they came; one that fails does not keep
 * the event from the others.
 */
export function createEventBus<Table>(): EventBus<Table> {
  const listeners = new Map<keyof Table, Map<Listener<never>, Listener<never>>>()

  const add = (name: keyof Table, listener: Listener<never>, run: Listener<never>): Off => {
    const ofName = listeners.get(name) ?? new Map<Listener<never>, Listener<never>>()
    listeners.set(name, ofName.set(listener, run))
    return () => {
      if (ofName.get(listener) === run) ofName.delete(listener)
    }
  }

  return {
    on: (name, listener) => add(name, listener, listener),
    once(name, listener) {
      const off = add(name, listener, (payload) => {
        off()
        listener(payload)
      })
      return off
    },
    off(name, listener) {
      if (listener) listeners.get(name)?.delete(listener)
      else listeners.get(name)?.clear()
    },
    emit(name, payload) {
      const ofName = listeners.get(name)
      for (const [listener, run] of [...(ofName ?? [])]) {
        if (ofName?.get(listener) !== run) continue // removed by an earlier listener of this event
        try {
          run(payload as never)
        } catch (error) {
          queueMicrotask(() => {
            throw error
          })
        }
      }
    },
  }
}

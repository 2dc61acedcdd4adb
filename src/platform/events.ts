export type Off = () => void
type Listener<Payload> = (payload: Payload) => void

export interface EventBus<Table> {
  /** Listens until the returned function is called. */
  on<Name extends keyof Table>(name: Name, listener: Listener<Table[Name]>): Off
  once<Name extends keyof Table>(name: Name, listener: Listener<Table[Name]>): Off
  /** Removes this listener of the event wherever it was added, or every one when none is given. */
  off<Name extends keyof Table>(name: Name, listener?: Listener<Table[Name]>): void
  emit<Name extends keyof Table>(name: Name, payload: Table[Name]): void
}

interface Subscription {
  listener: Listener<never>
  isOnce: boolean
}

/**
 * A bus over one typed table of events. Listeners run in the order in which they came; one that fails does not keep
 * the event from the others.
 */
export function createEventBus<Table>(): EventBus<Table> {
  const subscriptions = new Map<keyof Table, Set<Subscription>>()

  const add = (name: keyof Table, subscription: Subscription): Off => {
    const ofName = subscriptions.get(name) ?? new Set()
    subscriptions.set(name, ofName.add(subscription))
    return () => void ofName.delete(subscription)
  }

  return {
    on: (name, listener) => add(name, { listener, isOnce: false }),
    once: (name, listener) => add(name, { listener, isOnce: true }),
    off(name, listener) {
      const ofName = subscriptions.get(name)
      for (const subscription of [...(ofName ?? [])])
        if (!listener || subscription.listener === listener) ofName?.delete(subscription)
    },
    emit(name, payload) {
      const ofName = subscriptions.get(name)
      for (const subscription of [...(ofName ?? [])]) {
        if (!ofName?.has(subscription)) continue // removed by an earlier listener of this event
        if (subscription.isOnce) ofName.delete(subscription)
        try {
          subscription.listener(payload as never)
        } catch (error) {
          queueMicrotask(() => {
            throw error
          })
        }
      }
    },
  }
}

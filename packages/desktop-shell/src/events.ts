/*
 * Keeps listeners by event name and calls them synchronously, one after the other, when that event
 * is emitted.
 */
import type { Emitter, Unsubscribe } from './types'

type Listener<Event> = (event: Event) => void

/** Listeners are called in the order in which they came; one that fails doesn't silence the others. */
export class EventSource<Events> implements Emitter<Events> {
  readonly #listeners = new Map<keyof Events, Set<{ readonly listener: Listener<never> }>>()

  on<Name extends keyof Events>(name: Name, listener: Listener<Events[Name]>): Unsubscribe {
    // The wrapper makes each registration distinct: a function added twice is called twice, and
    // unsubscribing removes just its own entry.
    const entry = { listener }
    const listeners = this.#listeners.get(name) ?? new Set()
    this.#listeners.set(name, listeners.add(entry))
    return () => listeners.delete(entry)
  }

  emit<Name extends keyof Events>(name: Name, event: Events[Name]): void {
    // Goes through a copy, so a listener added during the call waits for the next event.
    for (const { listener } of [...(this.#listeners.get(name) ?? [])]) {
      try {
        ;(listener as Listener<Events[Name]>)(event)
      } catch (error) {
        console.error(`A listener to "${String(name)}" failed:`, error)
      }
    }
  }
}

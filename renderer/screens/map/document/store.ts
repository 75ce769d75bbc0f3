import { useSyncExternalStore } from 'react'

/** State that pointer handlers and the drawing loop read at once, without waiting for a render. */
export class Store<State extends object> {
  private readonly listeners = new Set<() => void>()

  constructor(private state: State) {}

  get = (): State => this.state

  set = (patch: Partial<State>): void => {
    this.state = { ...this.state, ...patch }
    for (const listener of [...this.listeners]) listener()
  }

  /** Returns a function that unsubscribes. */
  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }
}

/** `select` must return a part of the state or a primitive, not a new object. */
export const useStore = <State extends object, Part>(
  store: Store<State>,
  select: (state: State) => Part,
) => useSyncExternalStore(store.subscribe, () => select(store.get()))

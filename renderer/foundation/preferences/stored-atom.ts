import { atomWithStorage } from 'jotai/utils'

/**
 * A cell kept in local storage as JSON. It has its stored value from the first render on, and follows
 * what the program's other window writes.
 */
export const storedAtom = <Value>(key: string, initial: Value) =>
  atomWithStorage(key, initial, undefined, { getOnInit: true })

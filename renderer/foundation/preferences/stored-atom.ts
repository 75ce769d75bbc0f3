import { atomWithStorage } from 'jotai/utils'

/**
 * An atom kept in local storage as JSON. It has its stored value from the first render on, and follows changes in the
 * program's other windows.
 */
export const storedAtom = <Value>(key: string, initial: Value) =>
  atomWithStorage(key, initial, undefined, { getOnInit: true })

import { atomWithStorage } from 'jotai/utils'

/**
 * An atom kept in local storage as JSON. It has its stored value from the first render on, and follows changes in the
 * program's other windows.
 */
export const storedAtom = <Value>(key: string, initial: Value) =>
  atomWithStorage(key, initial, undefined, { getOnInit: true })

/** One such atom for each of many things. */
export function storedAtomFamily<Param, Value>(
  keyOf: (param: Param) => string,
  initialOf: (param: Param) => Value,
) {
  const atoms = new Map<Param, ReturnType<typeof storedAtom<Value>>>()
  return (param: Param) => {
    const atom = atoms.get(param) ?? storedAtom(keyOf(param), initialOf(param))
    atoms.set(param, atom)
    return atom
  }
}

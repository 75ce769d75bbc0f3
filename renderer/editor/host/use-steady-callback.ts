import { useCallback, useInsertionEffect, useRef } from 'react'

/** The same function at every render while there is a callback, so that memoized components keep their props. */
export function useSteadyCallback<Args extends readonly unknown[]>(
  callback: ((...args: Args) => void) | undefined,
) {
  const latest = useRef(callback)
  useInsertionEffect(() => {
    latest.current = callback
  })
  const steady = useCallback((...args: Args) => latest.current?.(...args), [])
  return callback && steady
}

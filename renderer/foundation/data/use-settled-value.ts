import { useEffect, useState } from 'react'

/**
 * Follows a value once it has stayed the same for a while, so that a query does not run for every typed
 * letter.
 */
export function useSettledValue<Value>(value: Value, quietMs: number): Value {
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), quietMs)
    return () => clearTimeout(timer)
  }, [value, quietMs])
  return settled
}

import { useEffect, useState } from 'react'

/** A debounced value, so that a query doesn't run for every typed letter. */
export function useSettledValue<Value>(value: Value, quietMs: number): Value {
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), quietMs)
    return () => clearTimeout(timer)
  }, [value, quietMs])
  return settled
}

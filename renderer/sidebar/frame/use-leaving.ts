import { useEffect, useState } from 'react'

const LEAVING_MS = 200

/** The last value, kept for as long as its closing animation takes. */
export function useLeaving<Value>(value: Value | null): Value | null {
  const [last, setLast] = useState(value)
  if (value !== null && value !== last) setLast(value)
  useEffect(() => {
    if (value !== null || last === null) return
    const timer = setTimeout(() => setLast(null), LEAVING_MS)
    return () => clearTimeout(timer)
  }, [value, last])
  return value === null ? last : null
}

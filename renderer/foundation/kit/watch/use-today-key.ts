import { parseDateKeyAsLocalDate, shiftDateKey, toLocalDateKey } from '@shared/stats/date-key'
import { useEffect, useState } from 'react'

/** Today's date key. Updated at local midnight and on focus, since timers stop while a computer sleeps. */
export function useTodayKey(): string {
  const [today, setToday] = useState(() => toLocalDateKey(new Date()))
  useEffect(() => {
    let timer: number | undefined
    const readClock = () => {
      const key = toLocalDateKey(new Date())
      setToday(key)
      clearTimeout(timer)
      const midnight = parseDateKeyAsLocalDate(shiftDateKey(key, 1))
      timer = window.setTimeout(readClock, midnight.getTime() - Date.now())
    }
    readClock()
    window.addEventListener('focus', readClock)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('focus', readClock)
    }
  }, [])
  return today
}

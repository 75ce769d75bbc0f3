import { parseJson } from '@shared/utils/parse-json'
import { atom } from 'jotai'

const WRITE_DELAY_MS = 200

/**
 * A number in local storage that changes with every frame of a drag. It is written after a pause, when the page is
 * hidden, and when its last subscriber unmounts.
 */
export function debouncedStoredAtom(key: string, initial: number) {
  const stored = parseJson(localStorage.getItem(key))
  const current = atom(typeof stored === 'number' ? stored : initial)
  let pending: { readonly value: number; readonly timer: number } | null = null

  const flush = () => {
    if (!pending) return
    clearTimeout(pending.timer)
    localStorage.setItem(key, JSON.stringify(pending.value))
    pending = null
  }
  current.onMount = () => {
    window.addEventListener('pagehide', flush)
    return () => {
      window.removeEventListener('pagehide', flush)
      flush()
    }
  }
  return atom(
    get => get(current),
    (_get, set, value: number) => {
      set(current, value)
      clearTimeout(pending?.timer)
      pending = { value, timer: window.setTimeout(flush, WRITE_DELAY_MS) }
    },
  )
}

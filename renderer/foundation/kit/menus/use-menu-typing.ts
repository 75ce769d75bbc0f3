import { type RefObject, useEffect } from 'react'

/**
 * A menu's focus follows the pointer, and there it takes letters for the beginning of an entry's name. While
 * a menu with a search field is open, they are written into the field instead.
 */
export function useMenuTyping(search: RefObject<HTMLInputElement | null>) {
  useEffect(() => {
    const writeInSearch = (event: KeyboardEvent) => {
      const { current: field } = search
      const entry = event.target as Element
      if (!field || entry.matches('input') || !entry.closest('.menu')) return
      if (!isText(event, entry, field.value)) return
      event.stopPropagation()
      field.focus()
    }
    window.addEventListener('keydown', writeInSearch, true)
    return () => window.removeEventListener('keydown', writeInSearch, true)
  }, [search])
}

function isText({ key, ctrlKey, metaKey, altKey }: KeyboardEvent, entry: Element, written: string) {
  if (ctrlKey || metaKey || altKey) return false
  // Space chooses an entry, unless the pointer came across it while the writer types
  return key === ' ' ? written !== '' && entry.matches(':hover') : key.length === 1
}

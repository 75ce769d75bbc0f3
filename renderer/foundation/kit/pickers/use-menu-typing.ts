import { type RefObject, useEffect } from 'react'

/**
 * In a menu the focus follows the pointer, and letters go to the type-ahead of the focused item. While a picker stands
 * in a submenu, this moves them to its search field.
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
  // Space chooses an item, except when the pointer happens to be on it while the writer types
  return key === ' ' ? written !== '' && entry.matches(':hover') : key.length === 1
}

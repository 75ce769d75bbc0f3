import { type FocusEvent, useEffect, useRef } from 'react'

type Place = { readonly list: Element; readonly item: Element; readonly index: number }

/**
 * When a book goes that was deleted, archived or restored by its menu, the menu of the book in its place
 * gets the focus. `books` selects the books in the list.
 */
export function useFocusInPlace(books: string) {
  const last = useRef<Place>(null)
  useEffect(() => {
    if (!last.current || last.current.item.isConnected) return
    const { list, index } = last.current
    last.current = null
    // A frame later: the book's menu or dialog, which goes with it, first returns the focus itself.
    requestAnimationFrame(() => {
      if (document.activeElement !== document.body) return
      const left = list.querySelectorAll(books)
      const next = left.item(index) ?? left.item(left.length - 1) ?? list
      Array.from(next.querySelectorAll('button')).at(-1)?.focus()
    })
  })
  return {
    onFocus: ({ target, currentTarget: list }: FocusEvent) => {
      // React also bubbles the focus up from a book's menu and dialogs, which lie elsewhere on the page.
      if (!list.contains(target)) return
      const item = target.closest(books)
      last.current = item && { list, item, index: [...list.querySelectorAll(books)].indexOf(item) }
    },
  }
}

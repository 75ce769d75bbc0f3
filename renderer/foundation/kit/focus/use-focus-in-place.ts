import { type FocusEvent, useEffect, useRef } from 'react'

type Place = {
  readonly list: Element
  readonly item: Element
  readonly index: number
  readonly control: Element
}

const lastButton = (place: Element) =>
  Array.from(place.querySelectorAll<HTMLButtonElement>('button:not(:disabled)')).at(-1)

/**
 * When what has the focus in a list goes, alone or with its item, the last button of the item gets the focus, or
 * of the item in its place. After the last item, it is the last button around the list, or a field. `items` selects the items.
 */
export function useFocusInPlace(items: string) {
  const last = useRef<Place>(null)
  useEffect(() => {
    if (!last.current || last.current.control.isConnected) return
    const { list, item, index } = last.current
    last.current = null
    // A frame later: the item's menu or dialog, which goes with it, first returns the focus itself.
    requestAnimationFrame(() => {
      // the page around the list has it when the menu closed after its item had gone
      if (!document.activeElement?.contains(list)) return
      const left = [...list.querySelectorAll(items)]
      const next = item.isConnected ? item : (left[index] ?? left.at(-1) ?? list)
      const heir = lastButton(next) ?? lastButton(list) ?? list.querySelector('input')
      heir?.focus()
    })
  })
  return {
    onFocus: ({ target, currentTarget: list }: FocusEvent) => {
      // React also bubbles the focus up from an item's menu and dialogs, which lie elsewhere on the page.
      if (!list.contains(target)) return
      const item = target.closest(items)
      const index = item ? [...list.querySelectorAll(items)].indexOf(item) : -1
      last.current = item && { list, item, index, control: target }
    },
  }
}

import { type FocusEvent, useEffect, useRef } from 'react'

type Held = { readonly control: Element; readonly section: Element; readonly hasFocus: boolean }

/**
 * Keeps the keyboard in a section whose focused control is removed, as a draft row is once it is stored:
 * the last control of the header gets the focus.
 */
export function useKeptFocus() {
  const held = useRef<Held | null>(null)
  useEffect(() => {
    if (!held.current?.hasFocus || held.current.control.isConnected) return
    const controls = held.current.section.querySelectorAll<HTMLElement>('.disclosure-header button')
    held.current = null
    // a frame later: a menu that goes with its control first returns the focus itself
    requestAnimationFrame(() => {
      if (document.activeElement === document.body) controls.item(controls.length - 1)?.focus()
    })
  })
  return {
    onFocus: ({ target, currentTarget: section }: FocusEvent) => {
      // React also bubbles the focus up from the menus of a control, which lie elsewhere on the page
      const control = section.contains(target) ? target : held.current?.control
      held.current = control ? { control, section, hasFocus: true } : null
    },
    // React reports no blur for an element that it removes
    onBlur: () => {
      if (held.current) held.current = { ...held.current, hasFocus: false }
    },
  }
}

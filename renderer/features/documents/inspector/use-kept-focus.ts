import { type FocusEvent, useEffect, useRef } from 'react'

/**
 * Keeps the keyboard in a section whose focused control is removed, as a draft row is once it is stored:
 * the last control of the header gets the focus.
 */
export function useKeptFocus() {
  const held = useRef<{ readonly control: Element; readonly section: Element } | null>(null)
  useEffect(() => {
    if (!held.current || held.current.control.isConnected) return
    const controls = held.current.section.querySelectorAll<HTMLElement>('.disclosure-header button')
    held.current = null
    if (document.activeElement === document.body) controls.item(controls.length - 1)?.focus()
  })
  return {
    onFocus: ({ target, currentTarget }: FocusEvent) => {
      held.current = { control: target, section: currentTarget }
    },
    // React reports no blur for an element that it removes
    onBlur: () => {
      held.current = null
    },
  }
}

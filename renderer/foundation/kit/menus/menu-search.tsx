import { type KeyboardEvent, useRef } from 'react'
import { Input } from '../fields/input'
import { part } from '../part'
import { useMenuTyping } from './use-menu-typing'

type MenuSearchProps = {
  readonly value: string
  readonly onChange: (text: string) => void
  readonly placeholder: string
}

const MENU_KEYS = ['Escape', 'Tab', 'ArrowDown', 'ArrowUp']

const FIRST_RESULT = '[data-slot="menu-results"] [role^="menuitem"]:not([data-disabled])'

function onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field, nativeEvent } = event
  // The menu would use letters for its type-ahead.
  if (!MENU_KEYS.includes(key)) event.stopPropagation()
  if (key !== 'Enter' || nativeEvent.isComposing || !field.value.trim()) return
  event.preventDefault()
  field.closest('.menu')?.querySelector<HTMLElement>(FIRST_RESULT)?.click()
}

/** A field at the top of a menu that narrows its entries. Enter chooses the first of its results. */
export function MenuSearch({ value, onChange, placeholder }: MenuSearchProps) {
  const field = useRef<HTMLInputElement>(null)
  useMenuTyping(field)
  return (
    <Input
      ref={field}
      autoFocus
      value={value}
      placeholder={placeholder}
      aria-label={placeholder}
      className="mb-1 h-7 w-full border-transparent bg-muted outline-none"
      onChange={event => onChange(event.target.value)}
      onKeyDown={onKeyDown}
    />
  )
}

/** The results. Other items of the menu, such as one that creates something, are not chosen by Enter in the field. */
export const MenuSearchResults = part('div', 'menu-results', 'max-h-64 overflow-y-auto')

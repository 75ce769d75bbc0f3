import type { KeyboardEvent } from 'react'
import { Input } from './input'

type MenuSearchProps = {
  readonly value: string
  readonly onChange: (text: string) => void
  readonly placeholder: string
}

const MENU_KEYS = ['Escape', 'Tab', 'ArrowDown', 'ArrowUp']

const FIRST_ENTRY = '[role^="menuitem"]:not([data-disabled])'

function onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field, nativeEvent } = event
  // The menu would take letters for its type-ahead.
  if (!MENU_KEYS.includes(key)) event.stopPropagation()
  if (key !== 'Enter' || nativeEvent.isComposing || !field.value.trim()) return
  event.preventDefault()
  field.closest('[role="menu"]')?.querySelector<HTMLElement>(FIRST_ENTRY)?.click()
}

/** A field at the top of a menu that narrows its entries. Enter chooses the first one. */
export const MenuSearch = ({ value, onChange, placeholder }: MenuSearchProps) => (
  <Input
    value={value}
    placeholder={placeholder}
    aria-label={placeholder}
    className="mb-1 h-7 w-full border-transparent bg-muted outline-none"
    onChange={event => onChange(event.target.value)}
    onKeyDown={onKeyDown}
  />
)

import type { KeyboardEvent } from 'react'
import { Input } from './input'

type MenuSearchProps = {
  readonly value: string
  readonly onChange: (text: string) => void
  readonly placeholder: string
}

const MENU_KEYS = ['Escape', 'Tab', 'ArrowDown', 'ArrowUp']

/** The menu would take letters for its type-ahead. */
function keepTyping(event: KeyboardEvent) {
  if (!MENU_KEYS.includes(event.key)) event.stopPropagation()
}

/** A field at the top of a menu that narrows its entries. */
export const MenuSearch = ({ value, onChange, placeholder }: MenuSearchProps) => (
  <Input
    value={value}
    placeholder={placeholder}
    aria-label={placeholder}
    className="mb-1 h-7 w-full border-transparent bg-muted outline-none"
    onChange={event => onChange(event.target.value)}
    onKeyDown={keepTyping}
  />
)

import { Menu } from '@base-ui/react/menu'
import type { KeyboardEvent, ReactNode } from 'react'
import { part } from '../part'

/**
 * Goes around a menu or submenu that has a `MenuSearch`. The field keeps the focus: the pointer and the arrow keys
 * only highlight an entry. An input method could not begin a word with a key that was pressed on an entry.
 */
export const SearchableMenu = ({ children }: { readonly children: ReactNode }) => (
  <Menu.FilterProvider filter={null}>{children}</Menu.FilterProvider>
)

type MenuSearchProps = {
  readonly value: string
  readonly onChange: (text: string) => void
  readonly placeholder: string
}

const FIRST_RESULT = '[data-slot="menu-results"] [role^="menuitem"]:not([data-disabled])'

/** Enter chooses the highlighted entry, or else the first result. */
function onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
  const { key, currentTarget: field, nativeEvent } = event
  if (key !== 'Enter' || nativeEvent.isComposing || !field.value.trim()) return
  if (field.hasAttribute('aria-activedescendant')) return
  event.preventDefault()
  field.closest('.menu')?.querySelector<HTMLElement>(FIRST_RESULT)?.click()
}

/** A field at the top of a `SearchableMenu` that narrows its entries. */
export const MenuSearch = ({ value, onChange, placeholder }: MenuSearchProps) => (
  <Menu.Input
    data-slot="input"
    autoFocus
    value={value}
    placeholder={placeholder}
    aria-label={placeholder}
    className="field mb-1 h-7 w-full border-transparent bg-muted outline-none"
    onChange={event => onChange(event.target.value)}
    onKeyDown={onKeyDown}
  />
)

/** The results. Other items of the menu, such as one that creates something, are not chosen by Enter in the field. */
export const MenuSearchResults = part('div', 'menu-results', 'max-h-64 overflow-y-auto')

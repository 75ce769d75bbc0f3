import { findNames } from '@shared/search/find-names'
import { type ReactNode, useState } from 'react'
import { DropdownMenuItem, MenuEntries } from './dropdown-menu'
import { MenuSearch, MenuSearchResults } from './menu-search'
import { TypeForMore } from './type-for-more'

/** A world of thousands is searched, not scrolled. */
const MOST_SHOWN = 200

type MenuOfNamesProps<Item> = {
  readonly items: readonly Item[]
  readonly namesOf: (item: Item) => string | readonly string[]
  readonly isTaken?: (item: Item) => boolean
  readonly placeholder: string
  readonly whyNothing: (why: NonNullable<ReturnType<typeof findNames>['why']>) => string
  readonly renderItem: (item: Item) => ReactNode
}

/** The body of a `SearchableMenu` in which one of many things is chosen by its name. */
export function MenuOfNames<Item>(props: MenuOfNamesProps<Item>) {
  const { items, namesOf, isTaken, placeholder, whyNothing, renderItem } = props
  const [text, setText] = useState('')
  const { why, ...found } = findNames(items, namesOf, text, { most: MOST_SHOWN, isTaken })
  return (
    <>
      <MenuSearch value={text} onChange={setText} placeholder={placeholder} />
      <MenuEntries>
        <MenuSearchResults>
          {why && <DropdownMenuItem disabled>{whyNothing(why)}</DropdownMenuItem>}
          {found.shown.map(renderItem)}
        </MenuSearchResults>
      </MenuEntries>
      <TypeForMore found={found} />
    </>
  )
}

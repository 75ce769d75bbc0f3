import { focusPage } from '@pages/foundation/kit/focus/steady-focus'
import { CommandMenuDialog } from '@pages/foundation/kit/menus/command-menu'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { SearchMenu } from '@pages/workspace/search/search-menu'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { PaletteFooter } from './palette-footer'

/** The search over any page. It keeps its text while closed. */
export function GlobalSearchPalette() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  if (!isOpen) return null

  const close = (action?: () => void) => {
    flushSync(() => setOpen(false))
    // After the palette has returned the focus: a dialog opened by the action will return it to the same element, and
    // a page takes it.
    queueMicrotask(action ?? focusPage)
  }
  return (
    <CommandMenuDialog open onOpenChange={setOpen} className="sm:max-w-160">
      <SearchMenu
        query={query}
        onQueryChange={setQuery}
        footer={<PaletteFooter />}
        onChosen={close}
      />
    </CommandMenuDialog>
  )
}

import { CommandMenuDialog } from '@pages/foundation/kit/command-menu'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { SearchMenu } from '@pages/workspace/search/search-menu'
import { useAtom } from 'jotai'
import { useRef, useState } from 'react'
import { focusMainContent } from '../main-content'
import { PaletteFooter } from './palette-footer'

/** The search over any page. It keeps its text while closed. */
export function GlobalSearchPalette() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  const hasChosen = useRef(false)
  if (!isOpen) return null

  const close = () => {
    hasChosen.current = true
    setOpen(false)
  }
  /** After a choice, the focus goes to the page that it opened. */
  const leaveFocus = () => {
    if (!hasChosen.current) return true
    hasChosen.current = false
    queueMicrotask(focusMainContent)
    return false
  }
  return (
    <CommandMenuDialog open onOpenChange={setOpen} finalFocus={leaveFocus} className="sm:max-w-160">
      <SearchMenu
        texts="palette"
        query={query}
        onQueryChange={setQuery}
        footer={<PaletteFooter />}
        onChosen={close}
      />
    </CommandMenuDialog>
  )
}

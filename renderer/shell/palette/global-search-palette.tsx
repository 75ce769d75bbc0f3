import { CommandMenuDialog } from '@pages/foundation/kit/command-menu'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { SearchMenu } from '@pages/workspace/search/search-menu'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { PaletteFooter } from './palette-footer'

/** The search over any page. It keeps its text while closed. */
export function GlobalSearchPalette() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  if (!isOpen) return null
  return (
    <CommandMenuDialog open onOpenChange={setOpen} className="sm:max-w-160">
      <SearchMenu
        texts="palette"
        query={query}
        onQueryChange={setQuery}
        footer={<PaletteFooter />}
        onChosen={() => setOpen(false)}
      />
    </CommandMenuDialog>
  )
}

import { CommandMenuDialog } from '@pages/foundation/kit/command-menu'
import { globalSearchOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { focusMainContent } from '@pages/workspace/main-content'
import { SearchMenu } from '@pages/workspace/search/search-menu'
import { useAtom } from 'jotai'
import { type RefObject, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { PaletteFooter } from './palette-footer'

type Props = {
  /** What had the focus when the shortcut was pressed, and has it again when nothing was chosen. */
  readonly openedFrom: RefObject<HTMLElement | null>
}

/** The search over any page. It keeps its text while closed. */
export function GlobalSearchPalette({ openedFrom }: Props) {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  const hasChosen = useRef(false)
  if (!isOpen) return null

  const close = (action?: () => void) => {
    const from = openedFrom.current
    hasChosen.current = !action || !from
    if (!action) return setOpen(false)
    flushSync(() => setOpen(false))
    // A dialog that the action opens will give the focus back to what has it now.
    from?.focus()
    action()
  }
  /** After a choice, the focus goes to the page that it opened. */
  const leaveFocus = () => {
    const from = openedFrom.current
    openedFrom.current = null
    if (!hasChosen.current) return from ?? true
    hasChosen.current = false
    queueMicrotask(focusMainContent)
    return false
  }
  return (
    <CommandMenuDialog open onOpenChange={setOpen} finalFocus={leaveFocus} className="sm:max-w-160">
      <SearchMenu
        query={query}
        onQueryChange={setQuery}
        footer={<PaletteFooter />}
        onChosen={close}
      />
    </CommandMenuDialog>
  )
}

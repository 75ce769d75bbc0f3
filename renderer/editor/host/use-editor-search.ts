import { useCallback, useMemo, useState } from 'react'

export type EditorSearch = ReturnType<typeof useEditorSearch>

/** State of the search toolbar. `focusTrigger` increases on each `open()`, to refocus its input. */
export function useEditorSearch() {
  const [isOpen, setOpen] = useState(false)
  const [focusTrigger, setFocusTrigger] = useState(0)
  const open = useCallback(() => {
    setOpen(true)
    setFocusTrigger(count => count + 1)
  }, [])
  return useMemo(() => ({ isOpen, focusTrigger, setOpen, open }), [isOpen, focusTrigger, open])
}

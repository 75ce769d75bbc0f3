import { useCallback, useMemo, useState } from 'react'

export type EditorSearch = ReturnType<typeof useEditorSearch>

/** Whether the search toolbar of an editor is open, and how often it was asked for. */
export function useEditorSearch() {
  const [isOpen, setOpen] = useState(false)
  const [focusTrigger, setFocusTrigger] = useState(0)
  const open = useCallback(() => {
    setOpen(true)
    setFocusTrigger(count => count + 1)
  }, [])
  return useMemo(() => ({ isOpen, focusTrigger, setOpen, open }), [isOpen, focusTrigger, open])
}

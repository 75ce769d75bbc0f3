import { useMemo, useState } from 'react'

export type EditorSearch = ReturnType<typeof useEditorSearch>

/** Whether the search toolbar of an editor is open, and how often it was asked for. */
export function useEditorSearch() {
  const [isOpen, setOpen] = useState(false)
  const [focusTrigger, setFocusTrigger] = useState(0)
  return useMemo(
    () => ({
      isOpen,
      focusTrigger,
      setOpen,
      open: () => {
        setOpen(true)
        setFocusTrigger(count => count + 1)
      },
    }),
    [isOpen, focusTrigger],
  )
}

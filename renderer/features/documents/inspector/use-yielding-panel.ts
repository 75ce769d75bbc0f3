import { useCallback, useState } from 'react'

/**
 * The state of a panel that may close on this screen alone: where it could only lie over the page, it
 * starts closed, and on other screens it stays as the writer left it.
 */
export function useYieldingPanel(isLeftOpen: boolean, store: (isOpen: boolean) => void) {
  const [hasYielded, setYielded] = useState(false)
  const setOpen = useCallback(
    (isOpen: boolean) => {
      setYielded(false)
      store(isOpen)
    },
    [store],
  )
  const yieldToPage = useCallback(() => setYielded(true), [])
  return { isOpen: isLeftOpen && !hasYielded, setOpen, yieldToPage }
}

import { useCallback, useState } from 'react'

/**
 * The state of a panel. On a screen where it would cover the page, it starts closed, without changing the stored
 * state.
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

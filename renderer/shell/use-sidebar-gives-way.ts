import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useStore } from 'jotai'
import { useEffect } from 'react'

const NARROW_WINDOW = '(width < 540px)'

/** Closes the sidebar when the window gets too narrow for it and a text, and reopens it with the room. */
export function useSidebarGivesWay(): void {
  const store = useStore()
  useEffect(() => {
    const narrow = matchMedia(NARROW_WINDOW)
    let hasGivenWay = false
    const follow = () => {
      const isOpen = store.get(primarySidebarStateAtom) === 'open'
      if (narrow.matches && isOpen) store.set(primarySidebarStateAtom, 'closed')
      if (!narrow.matches && hasGivenWay) store.set(primarySidebarStateAtom, 'open')
      hasGivenWay = narrow.matches && isOpen
    }
    // the window may have been narrow before the book was opened
    follow()
    narrow.addEventListener('change', follow)
    return () => narrow.removeEventListener('change', follow)
  }, [store])
}

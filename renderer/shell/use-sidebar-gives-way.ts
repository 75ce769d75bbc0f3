import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useStore } from 'jotai'
import { useEffect } from 'react'

const NARROW_WINDOW = '(width < 540px)'

/**
 * Closes the sidebar when the window gets too narrow for it and a text, and reopens it with the room. Opened by hand,
 * it lies over the page there until the writer goes on in that.
 */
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
    const uncoverPage = ({ target }: FocusEvent) => {
      const isOnPage = target instanceof Element && target.closest('main') !== null
      if (narrow.matches && isOnPage) store.set(primarySidebarStateAtom, 'closed')
    }
    // the window may have been narrow before the book was opened
    follow()
    narrow.addEventListener('change', follow)
    window.addEventListener('focusin', uncoverPage)
    return () => {
      narrow.removeEventListener('change', follow)
      window.removeEventListener('focusin', uncoverPage)
    }
  }, [store])
}

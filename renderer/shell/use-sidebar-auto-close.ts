import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { useStore } from 'jotai'
import { useEffect } from 'react'

const NARROW_WINDOW = '(width < 540px)'

/**
 * Closes the sidebar when the window gets too narrow for it and a text, and reopens it when there is room. If it is
 * opened in a narrow window, it lies over the page and closes when the page gets the focus.
 */
export function useSidebarAutoClose(): void {
  const store = useStore()
  useEffect(() => {
    const narrow = matchMedia(NARROW_WINDOW)
    let isAutoClosed = false
    const follow = () => {
      const isOpen = store.get(primarySidebarStateAtom) === 'open'
      if (narrow.matches && isOpen) store.set(primarySidebarStateAtom, 'closed')
      if (!narrow.matches && isAutoClosed) store.set(primarySidebarStateAtom, 'open')
      isAutoClosed = narrow.matches && isOpen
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

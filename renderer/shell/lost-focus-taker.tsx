import { focusMainContent, isFocusLost } from '@pages/workspace/page-frame/main-content'
import { useLayoutEffect } from 'react'

/** Focuses the new page when the link that opened it was removed with the previous page. */
export function LostFocusTaker() {
  useLayoutEffect(() => {
    if (isFocusLost()) focusMainContent()
  }, [])
  return null
}

import { focusMainContent, isFocusLost } from '@pages/workspace/page-frame/main-content'
import { useLayoutEffect } from 'react'

/** The link that led to a page goes with the page before, and the focus with it. */
export function LostFocusTaker() {
  useLayoutEffect(() => {
    if (isFocusLost()) focusMainContent()
  }, [])
  return null
}

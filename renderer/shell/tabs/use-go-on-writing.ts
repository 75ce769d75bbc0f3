import { focusMainContent } from '@pages/workspace/main-content'
import { activeTabOf } from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import { textFocusRequestAtom } from '@pages/workspace/text-focus'
import { holdTyping, leaveField } from '@pages/workspace/typed-ahead'
import { isDocumentPath } from '@shared/content/entity-path'
import { useStore } from 'jotai'

/** Returns a function that gives the page of the text in front, if there is one. */
export function useOpenText() {
  const store = useStore()
  return () => {
    const path = activeTabOf(store.get(workspaceTabsAtom))?.url ?? ''
    return isDocumentPath(path) ? path : undefined
  }
}

/** Whoever comes to another tab can type at once, where the caret was left. */
export function useGoOnWriting() {
  const store = useStore()
  const findOpenText = useOpenText()
  return ({ takesFocus = false } = {}) => {
    const path = findOpenText()
    if (!path) {
      leaveField()
      // else Tab would go through the whole window before it comes to the page
      return focusMainContent()
    }
    holdTyping({ path, takesFocus, leavesPage: true })
    store.set(textFocusRequestAtom, { path })
  }
}

/** Returns a handler for a menu entry or a shortcut that also leads into the text. */
export function useActionToWriting() {
  const goOnWriting = useGoOnWriting()
  return (act: () => void) => () => {
    act()
    goOnWriting()
  }
}

/** The same for a button, unless a key presses it: that may press it again. */
export function useClickToWriting() {
  const toWriting = useActionToWriting()
  return (act: () => void) => (event: { readonly detail: number }) =>
    (event.detail > 0 ? toWriting(act) : act)()
}

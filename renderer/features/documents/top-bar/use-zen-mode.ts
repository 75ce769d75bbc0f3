/*
 * Combines the shared wish for zen mode with whether this pane is active, and returns the focus to
 * the editor after each change of mode.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { usePane } from '@pages/workspace/pane'
import { zenModeAtom } from '@pages/workspace/window/zen-mode'
import { useAtom } from 'jotai'
import { type RefObject, useCallback } from 'react'

/** Whether this document fills the window. Of two panes only the one in use can. */
export function useZenMode(handle: RefObject<EditorHandle | null>) {
  const [isWanted, setWanted] = useAtom(zenModeAtom)
  const { isActive } = usePane()
  const change = useCallback(
    (isZen: boolean) => {
      setWanted(isZen)
      // Waits a frame so the changed layout can be rendered first; `null` keeps the selection
      // where it was.
      requestAnimationFrame(() =>
        handle.current?.getEditor()?.commands.focus(null, { scrollIntoView: false }),
      )
    },
    [setWanted, handle],
  )
  return {
    isZenMode: isWanted && isActive,
    enterZenMode: useCallback(() => change(true), [change]),
    exitZenMode: useCallback(() => change(false), [change]),
  }
}

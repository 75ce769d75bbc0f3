import { sidebarWidthAtom } from '@pages/foundation/preferences/interface-preferences'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { clamp } from '@shared/utils/clamp'
import { useAtom } from 'jotai'
import { useCallback, useSyncExternalStore } from 'react'
import { followWindowSize } from '../window/follow-window-size'

export const MIN_SIDEBAR_WIDTH = 160
const MAX_SIDEBAR_WIDTH = 600

const widthAtoms = new Map([['primary', sidebarWidthAtom]])

function widthAtomOf(kind: string) {
  const known = widthAtoms.get(kind)
  if (known) return known
  const created = storedAtom<number | null>(`sidebarWidth:${kind}`, null)
  widthAtoms.set(kind, created)
  return created
}

const fitWidth = (width: number, most: number) =>
  clamp(width, MIN_SIDEBAR_WIDTH, Math.max(most, MIN_SIDEBAR_WIDTH))

export function sidebarWidthBounds(kind: string, windowWidth: number) {
  const widestDefault = kind === 'primary' ? 360 : 400
  return {
    defaultWidth: fitWidth(Math.round(windowWidth / 4), widestDefault),
    maxWidth: fitWidth(windowWidth / 2, MAX_SIDEBAR_WIDTH),
  }
}

/** The width of a side panel: "primary" is the sidebar of the window, every other kind a screen's own. */
export function useSidebarWidth(kind: string) {
  const [stored, store] = useAtom(widthAtomOf(kind))
  const windowWidth = useSyncExternalStore(followWindowSize, () => window.innerWidth)
  const { defaultWidth, maxWidth } = sidebarWidthBounds(kind, windowWidth)
  const setWidth = useCallback(
    // Left at its default, a panel goes on following the size of the window.
    (width: number | null) => store(width === defaultWidth ? null : width),
    [store, defaultWidth],
  )
  return { width: fitWidth(stored ?? defaultWidth, maxWidth), setWidth, defaultWidth, maxWidth }
}

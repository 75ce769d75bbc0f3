import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { SidebarResizeHandle } from '@pages/workspace/panels/sidebar-resize-handle'
import { MIN_SIDEBAR_WIDTH, useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { useAtom } from 'jotai'
import { type RefObject, useLayoutEffect } from 'react'

type PrimaryResizeHandleProps = {
  readonly root: RefObject<HTMLElement | null>
  readonly isResizing: boolean
  readonly setResizing: (isResizing: boolean) => void
}

/** The line between the sidebar and the page. Dragged far enough to the left, it closes the sidebar. */
export function PrimaryResizeHandle({ root, isResizing, setResizing }: PrimaryResizeHandleProps) {
  const [state, setState] = useAtom(primarySidebarStateAtom)
  const { width, setWidth, defaultWidth, maxWidth } = useSidebarWidth('primary')
  const isOpen = state === 'open'
  const openWidth = isOpen ? width : 0
  /** Header, sidebar and page use this CSS variable, so none of them rerenders. */
  const showWidth = (next: number) => {
    const shell = root.current?.closest<HTMLElement>('.shell')
    shell?.style.setProperty('--sidebar-width', `${next}px`)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a drag has left behind goes when it ends
  useLayoutEffect(() => {
    if (!isResizing) showWidth(openWidth)
  }, [isResizing, openWidth])
  useLayoutEffect(() => (isResizing ? holdPageWidth(root.current) : undefined), [isResizing, root])
  return (
    <SidebarResizeHandle
      width={openWidth}
      isOpen={isOpen}
      setWidth={setWidth}
      onWidthPreview={showWidth}
      setDragging={setResizing}
      onOpenChange={open => setState(open ? 'open' : 'closed')}
      minWidth={MIN_SIDEBAR_WIDTH}
      maxWidth={maxWidth}
      defaultWidth={defaultWidth}
      variant="border"
    />
  )
}

/** Keeps the page's width until the drag ends: breaking the lines of a long text takes many frames. */
function holdPageWidth(sidebar: HTMLElement | null) {
  const page = sidebar?.closest('.shell')?.querySelector<HTMLElement>('.shell-main > *')
  if (!page) return undefined
  page.style.width = `${page.getBoundingClientRect().width}px`
  return () => void page.style.removeProperty('width')
}

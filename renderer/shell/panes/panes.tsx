/*
 * Lays out the active tab as one routed page, or as two pages with a movable line between them.
 * The split and its ratio come from the tab store, and finished changes go back there. Pane keys
 * follow the pages rather than their sides, so opening or closing a neighbour does not rebuild the
 * page that stays. While a tab is dragged, drop zones lie over the panes.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import type { PaneId } from '@pages/workspace/pane'
import { useResizeSeparator } from '@pages/workspace/panels/use-resize-separator'
import { MAX_SPLIT_RATIO, MIN_SPLIT_RATIO, splitOf } from '@pages/workspace/tabs/normalize-tabs'
import { withSplitRatio } from '@pages/workspace/tabs/tab-changes'
import { activeTabAtom, workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import type { PaneRef } from '@pages/workspace/tabs/workspace-tab'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { useAtomValue, useSetAtom } from 'jotai'
import { type RefObject, useRef } from 'react'
import { PagePane } from '../routes/page-pane'
import { draggedTabAtom } from '../tabs/dragged-tab'
import { usePageTitle } from '../tabs/use-page-title'
import { useTabActions } from '../tabs/use-tab-actions'
import { usePaneKeys } from './pane-keys'
import { SplitDropZones } from './split-drop-zones'

/** Below this a page has no room for its own bar. */
const NARROWEST_PANE = 'min(240px, 50%)'
/**
 * The minimum of 0 lets the column shrink below the width of its content, so a wide page cannot
 * stretch the grid.
 */
const ONE_COLUMN = 'minmax(0, 1fr)'

/** In hundredths: `fr` values that add up to less than 1 don't fill the window. */
const columnsFor = (ratio: number) =>
  [ratio, 0, 1 - ratio]
    .map(share => share && `minmax(${NARROWEST_PANE}, ${Math.round(share * 10_000) / 100}fr)`)
    .join(' ')

/** What the active tab shows: the routed page, or two pages of its own with a line between them that can be moved. */
export function Panes({ routedPath }: { readonly routedPath: string }) {
  const split = splitOf(useAtomValue(activeTabAtom))
  const draggedTab = useAtomValue(draggedTabAtom)
  const container = useRef<HTMLDivElement>(null)
  // Without a split this receives undefined, which is how the key hook learns that a page was
  // opened or closed beside another.
  const [first, second] = usePaneKeys(split?.focused)
  // Both cases are arrays in the same grid, so React can match a pane by key even when its
  // position changes. A page that moves from the left to the right is then kept along with its
  // state.
  const panes = split
    ? [
        <Pane key={first} paneId="left" {...split.left} isActive={split.focused === 'left'} />,
        <SplitLine key="line" ratio={split.ratio} container={container} />,
        <Pane key={second} paneId="right" {...split.right} isActive={split.focused === 'right'} />,
      ]
    : [<Pane key={first} paneId="single" url={routedPath} name="" isActive />]
  // A ratio of 0.3 gives 30fr, 0 and 70fr. In a window 600 pixels wide the first share would be
  // 180, so the minimum raises it to 240 and the other page gets 360. The line's own column has no
  // width.
  return (
    <div className="relative size-full min-w-0">
      <div
        ref={container}
        className="grid size-full grid-rows-1"
        style={{ gridTemplateColumns: split ? columnsFor(split.ratio) : ONE_COLUMN }}
      >
        {panes}
      </div>
      {draggedTab && <SplitDropZones draggedTab={draggedTab} />}
    </div>
  )
}

type SplitLineProps = {
  readonly ratio: number
  readonly container: RefObject<HTMLDivElement | null>
}

function SplitLine({ ratio, container }: SplitLineProps) {
  const { t } = useTranslation()
  const isZen = useIsZenShown()
  const changeTabs = useSetAtom(workspaceTabsAtom)
  const { handleProps } = useResizeSeparator({
    label: t('workspace.split.resize'),
    axis: 'horizontal',
    size: ratio,
    minSize: MIN_SPLIT_RATIO,
    maxSize: MAX_SPLIT_RATIO,
    keyboardStep: 0.05,
    // Turns pixels into a share of the container: 120 pixels in a width of 1200 are 0.1. Without a
    // measured width the result is 0, which avoids dividing by zero.
    coordinateDeltaToSize: delta => {
      const width = container.current?.clientWidth ?? 0
      return width === 0 ? 0 : delta / width
    },
    // While dragging, only the columns change; nothing is stored or rerendered until the end.
    onSizePreview: size => {
      if (container.current) container.current.style.gridTemplateColumns = columnsFor(size)
    },
    // The updater works on the tabs as they are when the drag ends, not on those of an earlier
    // render.
    onSizeChange: size => changeTabs(tabs => withSplitRatio(tabs, size)),
  })
  // The line cannot be moved or focused while zen mode is shown.
  return <div {...handleProps} className="split-divider" inert={isZen} />
}

type PaneProps = PaneRef & { readonly paneId: PaneId; readonly isActive: boolean }

function Pane({ paneId, url, name, isActive }: PaneProps) {
  const { focusPane } = useTabActions()
  const tabId = useAtomValue(activeTabAtom)?.id ?? 0
  const isZen = useIsZenShown()
  const { title } = usePageTitle(url, name)
  // Acts only in a split and only for the pane without focus, so clicks inside the active page do
  // not touch the tabs. It listens in the capture phase, so the pane is made active even if
  // something inside stops the event.
  const focus = () => paneId !== 'single' && !isActive && focusPane(tabId, paneId)
  // Only a pane in a split is marked as a labelled region; a single page goes without. The
  // tabIndex of -1 lets code focus the pane while Tab skips it.
  const besideAnother = { 'data-pane': '', 'aria-label': title, tabIndex: -1, className: 'pane' }
  return (
    <section
      className="relative h-full min-w-0"
      {...(paneId !== 'single' && { ...besideAnother, 'data-active': isActive || undefined })}
      inert={isZen && !isActive}
      onMouseDownCapture={focus}
      onFocusCapture={focus}
    >
      <PagePane url={url} paneId={paneId} isActive={isActive} />
    </section>
  )
}

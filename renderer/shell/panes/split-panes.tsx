/*
 * Shows the two pages of a given split in a grid, with a line that changes their widths. The split
 * comes in through props, and changes go to the tab store: the ratio when a drag ends, the focused
 * side when the other page is pressed or focused. During a drag the grid's style is written
 * directly through the container ref.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { useResizeSeparator } from '@pages/workspace/panels/use-resize-separator'
import { MAX_SPLIT_RATIO, MIN_SPLIT_RATIO } from '@pages/workspace/tabs/normalize-tabs'
import { withSplitRatio } from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import type { PaneSide, SplitLayout } from '@pages/workspace/tabs/workspace-tab'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { useSetAtom } from 'jotai'
import { useRef } from 'react'
import { PagePane } from '../routes/page-pane'
import { usePageTitle } from '../tabs/use-page-title'
import { useTabActions } from '../tabs/use-tab-actions'

/** Below this a page has no room for its own bar. */
const NARROWEST_PANE = 'min(240px, 50%)'

/** In hundredths: `fr` values that add up to less than 1 don't fill the window. */
const columnsFor = (ratio: number) =>
  [ratio, 0, 1 - ratio]
    .map(share => share && `minmax(${NARROWEST_PANE}, ${Math.round(share * 10_000) / 100}fr)`)
    .join(' ')

type SplitPanesProps = { readonly tabId: number; readonly split: SplitLayout }

/** Two pages side by side, with a line between them that can be moved. */
export function SplitPanes({ tabId, split }: SplitPanesProps) {
  const { t } = useTranslation()
  const container = useRef<HTMLDivElement>(null)
  const isZen = useIsZenShown()
  const changeTabs = useSetAtom(workspaceTabsAtom)
  const { handleProps } = useResizeSeparator({
    label: t('workspace.split.resize'),
    axis: 'horizontal',
    size: split.ratio,
    minSize: MIN_SPLIT_RATIO,
    maxSize: MAX_SPLIT_RATIO,
    keyboardStep: 0.05,
    // The separator reports movement in pixels, but the split is stored as a ratio: 90 pixels in a
    // width of 900 are 0.1. An unmeasured container yields 0 instead of an infinite share.
    coordinateDeltaToSize: delta => {
      const width = container.current?.clientWidth ?? 0
      return width === 0 ? 0 : delta / width
    },
    // While dragging, only the columns change; nothing is stored or rerendered until the end.
    onSizePreview: ratio => {
      // This writes the same format as the style below, so the preview matches what is rendered
      // once the ratio is stored.
      if (container.current) container.current.style.gridTemplateColumns = columnsFor(ratio)
    },
    onSizeChange: ratio => changeTabs(tabs => withSplitRatio(tabs, ratio)),
  })
  // Three columns match the three children: page, line, page. At a ratio of 0.25 they are 25fr, 0
  // and 75fr, each page with its minimum width. In a window 400 pixels wide that minimum is 200,
  // so both still fit.
  return (
    <div
      ref={container}
      className="grid size-full"
      style={{ gridTemplateColumns: columnsFor(split.ratio) }}
    >
      <SplitPane side="left" tabId={tabId} split={split} />
      <div {...handleProps} className="split-divider" inert={isZen} />
      <SplitPane side="right" tabId={tabId} split={split} />
    </div>
  )
}

/**
 * Draws one side of the split. In zen mode the side without focus becomes inert. A press or a
 * focus change anywhere inside makes this side active, caught in the capture phase before the page
 * handles it; the isActive check avoids a needless tab change when it already is.
 */
function SplitPane({ side, tabId, split }: SplitPanesProps & { readonly side: PaneSide }) {
  const { focusPane } = useTabActions()
  const isActive = split.focused === side
  const isZen = useIsZenShown()
  const { url, name } = split[side]
  const { title } = usePageTitle(url, name)
  return (
    <section
      className="pane"
      data-pane=""
      data-active={isActive || undefined}
      aria-label={title}
      tabIndex={-1}
      inert={isZen && !isActive}
      onMouseDownCapture={() => !isActive && focusPane(tabId, side)}
      onFocusCapture={() => !isActive && focusPane(tabId, side)}
    >
      <PagePane url={url} paneId={side} isActive={isActive} />
    </section>
  )
}

/*
 * Renders a scrolling list of differences in which only the rows around the visible part exist in
 * the page. The caller supplies each row's content through `children`, and the virtualizer
 * supplies its place.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import type { MergeDifference } from '@shared/branch-merge/compare-branch-documents'
import { useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, useRef } from 'react'

type Props = {
  readonly differences: readonly MergeDifference[]
  readonly children: (difference: MergeDifference) => ReactNode
}

/** Renders only the rows near the visible ones: a rewritten chapter differs in every paragraph. */
export function DifferenceList({ differences, children: renderRow }: Props) {
  const { t } = useTranslation()
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useVirtualizer({
    count: differences.length,
    getScrollElement: () => scroller.current,
    // A first guess in pixels, replaced once `measureElement` has seen the row.
    estimateSize: () => 116,
    overscan: 6,
  })
  // The list has the height of all rows together, so the scroll bar is right though few exist.
  // `data-index` tells the virtualizer which row it measures, and the ARIA attributes give the
  // true position and count. The gap between rows is padding, so that it is part of the measured
  // height.
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-3 py-2">
      <ol
        aria-label={t('documentBranches.merge.differences')}
        className="relative"
        style={{ height: rows.getTotalSize() }}
      >
        {rows.getVirtualItems().map(({ index, start }) => (
          <li
            key={index}
            ref={rows.measureElement}
            data-index={index}
            aria-posinset={index + 1}
            aria-setsize={differences.length}
            className="absolute inset-x-0 pb-1"
            style={{ top: start }}
          >
            {renderRow(differences[index]!)}
          </li>
        ))}
      </ol>
    </div>
  )
}

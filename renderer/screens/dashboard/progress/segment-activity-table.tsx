import { formatCount } from '@pages/foundation/format/numbers'
import { SeriesSwatch } from '@pages/foundation/kit/figure-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { useVirtualizer } from '@tanstack/react-virtual'
import { useRef } from 'react'
import type { RankedSegment } from './segment-ranking'

const COLUMNS = ['wordsAdded', 'wordsRemoved', 'netWords'] as const
const ROW_HEIGHT = 36

/** Renders only the rows in view: "All time" lists every segment of a long book. */
export function SegmentActivityTable({ rows }: { readonly rows: readonly RankedSegment[] }) {
  const { t } = useTranslation()
  const scroller = useRef<HTMLDivElement>(null)
  const inView = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 4,
  }).getVirtualItems()
  const rowsAbove = inView[0]?.index ?? 0
  return (
    <div ref={scroller} className="max-h-80 overflow-y-auto">
      <table aria-rowcount={rows.length + 1} className="w-full min-w-96 table-fixed tabular-nums">
        <thead className="sticky top-0 bg-background text-xs text-muted-foreground">
          <tr className="h-7 *:font-normal">
            <th className="text-start">{t('common.segment')}</th>
            {COLUMNS.map(column => (
              <th key={column} className="w-1/6 pe-2 text-end">
                {t(`dashboard.progress.${column}`)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          <Spacer rows={rowsAbove} />
          {inView.map(({ index }) => (
            <SegmentRow key={rows[index]!.id} row={rows[index]!} index={index} />
          ))}
          <Spacer rows={rows.length - rowsAbove - inView.length} />
        </tbody>
      </table>
    </div>
  )
}

const Spacer = ({ rows }: { readonly rows: number }) =>
  rows > 0 && <tr style={{ height: rows * ROW_HEIGHT }} />

const SegmentRow = ({ row, index }: { readonly row: RankedSegment; readonly index: number }) => (
  <tr aria-rowindex={index + 2} className="border-t border-border" style={{ height: ROW_HEIGHT }}>
    <td>
      <span className="flex items-center gap-2" title={row.name}>
        <SeriesSwatch color={row.color} />
        {row.available ? (
          <PageLink to={entityPath('segment', row.id)} className="truncate hover:underline">
            {row.name}
          </PageLink>
        ) : (
          <span className="truncate text-muted-foreground">{row.name}</span>
        )}
      </span>
    </td>
    {COLUMNS.map(column => (
      <td key={column} className="pe-2 text-end">
        {formatCount(row[column])}
      </td>
    ))}
  </tr>
)

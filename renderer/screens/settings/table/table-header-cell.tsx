/*
 * Draws one column heading, and for sortable columns a button that reports presses to the table.
 * It keeps no order of its own: arrow and aria-sort both follow the order passed in.
 */
import ArrowUpDownIcon from '@hugeicons/core-free-icons/ArrowUpDownIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { DataTableColumn } from './data-table-column'
import type { SortOrder } from './table-rows'

interface TableHeaderCellProps<Row> {
  column: DataTableColumn<Row>
  order: SortOrder | null
  className?: string
  onSort: () => void
}

export function TableHeaderCell<Row>({
  column: { id, header, sortable, sortLabel },
  order,
  className,
  onSort,
}: TableHeaderCellProps<Row>) {
  const { t } = useTranslation()
  if (!sortable) return <th className={className}>{header}</th>
  // Undefined for every column but the sorted one, which also leaves the aria-sort attribute out.
  const direction =
    order?.columnId === id ? (order.isDescending ? 'descending' : 'ascending') : undefined
  // A header that is an element and not text needs a sortLabel, since String() would give "[object
  // Object]" as the button's name.
  return (
    <th className={className} aria-sort={direction}>
      <button
        type="button"
        aria-label={t('table.sortBy', { column: sortLabel ?? String(header) })}
        onClick={onSort}
      >
        {header}
        {direction ? (
          <Glyph name={direction === 'ascending' ? 'chevronUp' : 'chevronDown'} size={12} />
        ) : (
          <HugeiconsIcon icon={ArrowUpDownIcon} size={12} aria-hidden="true" />
        )}
      </button>
    </th>
  )
}

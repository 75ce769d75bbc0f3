/*
 * Draws a generic table whose rows are searched, sorted and cut into pages in memory. Each render
 * runs the same chain: the data is filtered, the matches are sorted, and one page is sliced from
 * them. Only the order, the filter text, the page index and the page size are kept as state; the
 * rest is derived, so new data shows up without any syncing. The toolbar, the header cells and the
 * pager hold none of this state and report back through callbacks.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type ReactNode, useState } from 'react'
import type { DataTableColumn } from './data-table-column'
import './data-table.css'
import { TableHeaderCell } from './table-header-cell'
import { TablePager } from './table-pager'
import {
  filterRows,
  nextSortOrder,
  pageOfRows,
  type ReadValue,
  type SortOrder,
  type SortValue,
  sortRows,
} from './table-rows'
import { TableToolbar } from './table-toolbar'

/**
 * Describes the rows, how to draw them and where the table starts.
 */
interface DataTableProps<Row> {
  data: readonly Row[]
  columns: readonly DataTableColumn<Row>[]
  /**
   * Used as the React key, so it has to be unique among the rows and stay the same when they are
   * sorted or filtered.
   */
  rowKey: (row: Row) => string
  loading?: boolean
  error?: ReactNode
  emptyMessage?: string
  /**
   * Read on the first render only, as is initialPageSize; later changes have no effect.
   */
  initialSort?: { columnId: string; direction: 'asc' | 'desc' }
  tableClassName?: string
  /**
   * Names the one column that is searched. If no column has this id, there is no search field.
   */
  searchableColumnId?: string
  searchPlaceholder?: string
  toolbarActions?: ReactNode
  initialPageSize?: number
  getRowTestId?: (row: Row) => string
}

/**
 * Without a getSortValue, the row's field named like the column is read, and a missing one counts
 * as empty text. The comma in <Row,> keeps the type parameter from being parsed as a JSX tag.
 */
const valueOfColumn = <Row,>({ id, getSortValue }: DataTableColumn<Row>): ReadValue<Row> =>
  getSortValue ?? (row => (row as Readonly<Record<string, SortValue>>)[id] ?? '')

/**
 * Takes the requested column if it is sortable, otherwise the first sortable one, ascending. Null
 * comes out only when no column can be sorted, and then the rows keep the order of the data.
 */
function firstSortOrder<Row>({
  columns,
  initialSort,
}: Pick<DataTableProps<Row>, 'columns' | 'initialSort'>): SortOrder | null {
  const sortable = columns.filter(column => column.sortable)
  const asked = sortable.find(({ id }) => id === initialSort?.columnId)
  if (asked) return { columnId: asked.id, isDescending: initialSort?.direction === 'desc' }
  return sortable[0] ? { columnId: sortable[0].id, isDescending: false } : null
}

/** A table that the writer can sort, search and leaf through. */
export function DataTable<Row>({
  data,
  columns,
  rowKey,
  loading = false,
  error,
  emptyMessage,
  initialSort,
  tableClassName,
  searchableColumnId,
  searchPlaceholder,
  toolbarActions,
  initialPageSize = 10,
  getRowTestId,
}: DataTableProps<Row>) {
  const { t } = useTranslation()
  const [order, setOrder] = useState(() => firstSortOrder({ columns, initialSort }))
  const [filter, setFilter] = useState('')
  const [pageIndex, setPageIndex] = useState(0)
  const [pageSize, setPageSize] = useState(initialPageSize)

  const columnOf = (id: string | undefined) => columns.find(column => column.id === id)
  const searched = columnOf(searchableColumnId)
  const sorted = columnOf(order?.columnId)
  // The search reads the column's sort value, not what its cell draws, so a formatted cell may
  // show text that can't be found.
  const found = searched && filter ? filterRows(data, valueOfColumn(searched), filter) : data
  const ordered =
    sorted && order ? sortRows(found, valueOfColumn(sorted), order.isDescending) : found
  // The stored index may lie past the end and is brought back here. On the third page of 25 rows
  // by 10, switching to 20 a page leaves index 2 with two pages, so index 1 is shown with rows 21
  // to 25. The pager gets this corrected index, not the stored one.
  const page = pageOfRows(ordered, pageIndex, pageSize)

  // Loading hides an error, and an error hides the empty text. With matches and neither of those,
  // this is false and the rows are drawn.
  const message = loading
    ? t('common.loading')
    : (error ?? (found.length === 0 && (emptyMessage ?? t('table.empty'))))
  const alignment = ({ align }: DataTableColumn<Row>) => align && `data-table-${align}`
  return (
    <div className="flex h-full min-h-0 flex-col">
      {(searched || toolbarActions) && (
        <TableToolbar
          filter={filter}
          placeholder={searched && (searchPlaceholder ?? t('table.filter'))}
          actions={toolbarActions}
          onFilterChange={text => {
            setFilter(text)
            // A new search starts at its first page, whatever page was open before.
            setPageIndex(0)
          }}
        />
      )}
      <div className="@container/table min-h-0 flex-1 overflow-auto">
        <table className={mergeClassNames('data-table', tableClassName)}>
          <thead>
            <tr>
              {columns.map(column => (
                <TableHeaderCell
                  key={column.id}
                  column={column}
                  order={order}
                  className={mergeClassNames(alignment(column), column.widthClassName)}
                  onSort={() => setOrder(nextSortOrder(order, column.id))}
                />
              ))}
            </tr>
          </thead>
          <tbody>
            {message ? (
              <tr>
                <td
                  colSpan={columns.length}
                  className="data-table-message"
                  data-failed={!loading && Boolean(error)}
                >
                  {message}
                </td>
              </tr>
            ) : (
              page.rows.map(row => (
                <tr key={rowKey(row)} data-testid={getRowTestId?.(row)}>
                  {columns.map(column => (
                    <td
                      key={column.id}
                      className={mergeClassNames(alignment(column), column.cellClassName)}
                    >
                      {column.cell(row)}
                    </td>
                  ))}
                </tr>
              ))
            )}
          </tbody>
        </table>
      </div>
      <TablePager
        filteredCount={found.length}
        totalCount={data.length}
        pageIndex={page.index}
        pageCount={page.pageCount}
        pageSize={pageSize}
        onPageChange={setPageIndex}
        onPageSizeChange={setPageSize}
      />
    </div>
  )
}

import { isTypedIn } from '@shared/search/find-names'
import { compareNames } from '@shared/utils/by-name'

export type SortOrder = { readonly columnId: string; readonly isDescending: boolean }
export type SortValue = string | number

/** What the rows of a column are sorted and searched by. */
export type ReadValue<Row> = (row: Row) => SortValue

const compare = (a: SortValue, b: SortValue) =>
  typeof a === 'number' && typeof b === 'number' ? a - b : compareNames(String(a), String(b))

/** Rows with equal values keep their order in both directions. */
export function sortRows<Row>(rows: readonly Row[], read: ReadValue<Row>, isDescending: boolean) {
  const direction = isDescending ? -1 : 1
  return rows.toSorted((a, b) => direction * compare(read(a), read(b)))
}

export const filterRows = <Row>(rows: readonly Row[], read: ReadValue<Row>, text: string) =>
  rows.filter(row => isTypedIn([String(read(row))], text))

/** Another press turns the order round; another column begins with its smallest value. */
export const nextSortOrder = (order: SortOrder | null, columnId: string): SortOrder => ({
  columnId,
  isDescending: order?.columnId === columnId && !order.isDescending,
})

/** The rows of one page. A page that is no longer there gives the last one. */
export function pageOfRows<Row>(rows: readonly Row[], pageIndex: number, pageSize: number) {
  const pageCount = Math.ceil(rows.length / pageSize)
  const index = Math.max(0, Math.min(pageIndex, pageCount - 1))
  return { index, pageCount, rows: rows.slice(index * pageSize, (index + 1) * pageSize) }
}

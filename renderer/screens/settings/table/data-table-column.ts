import type { ReactNode } from 'react'
import type { ReadValue } from './table-rows'

export interface DataTableColumn<Row> {
  /** Also the field by which the column sorts, unless it says otherwise. */
  id: string
  header: ReactNode
  cell: (row: Row) => ReactNode
  sortable?: boolean
  sortLabel?: string
  getSortValue?: ReadValue<Row>
  align?: 'left' | 'center' | 'right'
  widthClassName?: string
  cellClassName?: string
}

/*
 * Works out which conditional formats of a table style reach a cell, from the cell's position and
 * the parts of the style that the table has switched on.
 */
import { type MaybeElement, toBoolean } from '../package/xml'

export type CellPosition = Readonly<{
  row: number
  cell: number
  rows: number
  cells: number
  headerRows?: number
}>

export type TableLook = Readonly<
  Partial<
    Record<
      'firstRow' | 'lastRow' | 'firstColumn' | 'lastColumn' | 'rowBands' | 'columnBands',
      boolean
    >
  >
>

/** Newer files spell the look out in attributes, older ones in the bits of `w:val`. */
export function readTableLook(element: MaybeElement): TableLook {
  // The default 04A0 is 0x20 + 0x80 + 0x400: first row, first column and no column bands. Row
  // bands stay on, as their bit also means "no".
  const bits = Number.parseInt(element?.attributes['w:val'] ?? '04A0', 16)
  const isOn = (name: string, bit: number) =>
    toBoolean(element?.attributes[name]) ?? (bits & bit) !== 0
  return {
    firstRow: isOn('w:firstRow', 0x20),
    lastRow: isOn('w:lastRow', 0x40),
    firstColumn: isOn('w:firstColumn', 0x80),
    lastColumn: isOn('w:lastColumn', 0x100),
    rowBands: !isOn('w:noHBand', 0x200),
    columnBands: !isOn('w:noVBand', 0x400),
  }
}

/** The conditional formats of a table style that apply to a cell; later ones win. */
export function tableStyleConditions(
  { row, cell, rows, cells, headerRows = 0 }: CellPosition,
  look: TableLook,
  bands: { readonly rows?: number; readonly columns?: number },
): string[] {
  // Two header rows are treated as a group even if the first-row look is off; three or more need
  // it on.
  const group = headerRows > 1 && (look.firstRow || headerRows < 3) ? headerRows : 0
  const firstRow = look.firstRow && row < (group || 1)
  const lastRow = look.lastRow && row === rows - 1
  const firstCol = look.firstColumn && cell === 0
  const lastCol = look.lastColumn && cell === cells - 1
  // Bands are counted from the first row below the header. With two header rows and a band size of
  // 1, row 3 has index 1 and gets `band2Horz`. Rows of the group get -1, which also falls in the
  // second band.
  const rowIndex = row < group ? -1 : row - (group || (look.firstRow ? 1 : 0))
  const band = (index: number, size: number | undefined, axis: string) =>
    size && size > 0 && `band${(Math.abs(Math.floor(index / size)) % 2) + 1}${axis}`
  // The order is the precedence: bands, then columns, rows and corners.
  return [
    look.rowBands && !firstRow && !lastRow && band(rowIndex, bands.rows, 'Horz'),
    look.columnBands &&
      !firstCol &&
      !lastCol &&
      band(cell - (look.firstColumn ? 1 : 0), bands.columns, 'Vert'),
    firstCol && 'firstCol',
    lastCol && 'lastCol',
    firstRow && 'firstRow',
    lastRow && 'lastRow',
    firstRow && lastCol && 'neCell',
    firstRow && firstCol && 'nwCell',
    lastRow && lastCol && 'seCell',
    lastRow && firstCol && 'swCell',
  ].filter(name => typeof name === 'string')
}

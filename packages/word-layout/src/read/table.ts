/*
 * Reads a table element into rows and cells with their widths, margins, borders and content.
 * Properties are gathered as a cascade, from the farthest base style to the table itself, and a
 * lookup takes the strongest level that has the element. The table passes this cascade to its
 * rows, a row adds its exceptions, and a cell combines the result with the conditional formats for
 * its position. Cell content goes back through the context's block reader, so nested tables come
 * in by the same path.
 */
import {
  type FloatingDrawing,
  type LayoutTable,
  NO_SIDES,
  type Reason,
  type TableCell,
  type TableRow,
} from '../model'
import {
  child,
  childrenNamed,
  childValue,
  type MaybeElement,
  onOff,
  toNumber,
  twips,
  type XmlElement,
} from '../package/xml'
import { isReason, largest, sum } from '../utils'
import { borderWidth, readBorder } from './borders'
import { unwrapped } from './content-controls'
import type { ReadContext } from './context'
import { readFramePosition } from './frames'
import { readLayer } from './properties'
import { type Style, styleChain } from './styles'
import { type CellPosition, readTableLook, tableStyleConditions } from './table-style'

/** Word's own limit. */
const MOST_COLUMNS = 63
const DEFAULT_SIDE_MARGIN = 5.4

/** Property elements from the weakest to the strongest. */
type Cascade = readonly MaybeElement[]

type Table = Readonly<{
  /**
   * Lookups follow the whole path through a level. One that has borders but no left border is
   * passed over, and a weaker level can still supply it.
   */
  properties: Cascade
  chain: readonly Style[]
  columns: readonly number[]
  rows: number
  headerRows: number
  context: ReadContext
}>

/** The strongest element at a path below the cascade. */
const strongest = (cascade: Cascade, ...path: string[]) =>
  cascade.map(root => path.reduce(child, root)).findLast(Boolean)

export function readTable(element: XmlElement, context: ReadContext): LayoutTable {
  const own = child(element, 'w:tblPr')
  const chain = styleChain(
    context.styles,
    childValue(own, 'w:tblStyle') ?? context.styles.defaultTableStyle,
  )
  const properties = [...chain.map(style => child(style.element, 'w:tblPr')), own]
  // Rows marked as deleted go before anything is counted, because the row numbers and the total
  // decide on bands, outer borders and the last row.
  const rows = unwrapped(element.children, 'w:tr').filter(
    row => !child(child(row, 'w:trPr'), 'w:del'),
  )
  const columns = childrenNamed(child(element, 'w:tblGrid'), 'w:gridCol').map(
    column => twips(column, 'w:w') ?? 0,
  )
  // Only the unbroken run of header rows at the top counts; a row marked further down is body. If
  // no body row is found, the whole table is header.
  const firstBodyRow = rows.findIndex(row => !onOff(child(row, 'w:trPr'), 'w:tblHeader'))
  const headerRows = firstBodyRow < 0 ? rows.length : firstBodyRow
  const table = { properties, chain, columns, rows: rows.length, headerRows, context }
  const width = readWidth(strongest(properties, 'w:tblW'))
  const fixed = strongest(properties, 'w:tblLayout')?.attributes['w:type'] === 'fixed'
  const float = readFloat(child(own, 'w:tblpPr'))
  // A table fits its content when it has neither a fixed layout nor a width of its own. Inside a
  // cell a floating table is laid out without its float and reported as unsupported.
  return {
    type: 'table',
    rows: rows.map((row, index) => readRow(row, index, table)),
    columns,
    fit: !fixed && !width,
    widen: fixed || width ? { ...width, fixed } : undefined,
    borderLeft: widthOf(strongest(properties, 'w:tblBorders', 'w:left')),
    borderRight: widthOf(strongest(properties, 'w:tblBorders', 'w:right')),
    indent: readWidth(strongest(properties, 'w:tblInd'))?.width ?? 0,
    float: isReason(float) || context.inCell ? undefined : float,
    unsupported: [
      float,
      float && context.inCell && 'a table that text flows around in a table cell',
      readWidth(strongest(properties, 'w:tblCellSpacing')) &&
        'a table with space between its cells',
    ].find(isReason),
  }
}

const widthOf = (border: MaybeElement) => borderWidth(readBorder(border)) || 0

/** Nothing for an automatic width. A bare percentage counts in fiftieths. */
function readWidth(element: MaybeElement): TableCell['preferred'] {
  // Half the width can be written as `50%` or as 2500 with type `pct`; both give a share of 0.5.
  // Zero and unreadable values count as automatic.
  const { 'w:type': type = 'dxa', 'w:w': value = '' } = element?.attributes ?? {}
  const number = Number.parseFloat(value)
  if (!number || type === 'auto' || type === 'nil') return undefined
  if (value.endsWith('%')) return { share: number / 100 }
  return type === 'pct' ? { share: number / 5000 } : { width: twips(element, 'w:w') }
}

/**
 * The first position that can't be followed is returned as the reason. The size is left at zero
 * here, as only placement and distances are read from this element.
 */
function readFloat(element: MaybeElement): FloatingDrawing | Reason | undefined {
  if (!element) return undefined
  const { attributes } = element
  const horizontal = readFramePosition(
    'column',
    attributes['w:horzAnchor'],
    attributes['w:tblpXSpec'],
    twips(element, 'w:tblpX'),
  )
  if (isReason(horizontal)) return horizontal
  const vertical = readFramePosition(
    'paragraph',
    attributes['w:vertAnchor'] ?? 'margin',
    attributes['w:tblpYSpec'],
    twips(element, 'w:tblpY'),
  )
  if (isReason(vertical)) return vertical
  const distance = (side: string) => twips(element, `w:${side}FromText`) ?? 0
  const distances = {
    top: distance('top'),
    bottom: distance('bottom'),
    left: distance('left'),
    right: distance('right'),
  }
  return {
    wrap: 'square',
    side: 'bothSides',
    width: 0,
    height: 0,
    effects: NO_SIDES,
    distances,
    horizontal,
    vertical,
    mayOverlap: true,
  }
}

function readRow(element: XmlElement, row: number, table: Table): TableRow {
  const properties = child(element, 'w:trPr')
  // Exceptions of the row come last and so outrank the table's own properties, for its borders and
  // for its cells' margins.
  const shared = [...table.properties, child(element, 'w:tblPrEx')]
  const elements = unwrapped(element.children, 'w:tc')
  // Cells don't name their grid column. It is the columns skipped before the row plus the spans so
  // far: one skipped and a first cell spanning 2 put the second cell at column 3.
  let column = columnCount(childValue(properties, 'w:gridBefore'), 0)
  const cells = elements.map((cell, index) => {
    const position = {
      row,
      cell: index,
      cells: elements.length,
      rows: table.rows,
      headerRows: table.headerRows,
    }
    const read = readCell(cell, position, column, { ...table, properties: shared })
    column += read.cell.span
    return read
  })
  // The thickest border among the cells sets the line for the row. A cell's own border, or one
  // from its styles, comes before the table's, even if it is thinner.
  const border = (side: string, ofTable: string) =>
    largest(
      cells.map(({ own }) =>
        widthOf(strongest(own, 'w:tcBorders', side) ?? strongest(shared, 'w:tblBorders', ofTable)),
      ),
    )
  const [isFirst, isLast] = [row === 0, row === table.rows - 1]
  const borderTop = border('w:top', isFirst ? 'w:top' : 'w:insideH')
  // For a row that is not the last this is kept as `breakBorder`, apart from the usual line
  // between rows, which the row below accounts for.
  const bottom = border('w:bottom', 'w:bottom')
  return {
    cells: cells.map(({ cell }) => cell),
    height: readRowHeight(child(properties, 'w:trHeight')),
    borderTop,
    // the line between two rows counts once, with the lower one
    borderBottom: isLast ? bottom : 0,
    edgeTop: isFirst ? borderTop / 2 : 0,
    edgeBottom: isLast ? bottom / 2 : 0,
    breakBorder: isLast ? undefined : bottom,
    header: row < table.headerRows,
    cantSplit: onOff(properties, 'w:cantSplit'),
  }
}

/**
 * Bounds the value on both sides: a span of 0 becomes 1, and one of 100 becomes 63. A lower bound
 * of 0 suits skipped columns, where none is normal.
 */
const columnCount = (value: string | undefined, least: number) =>
  Math.max(least, Math.min(MOST_COLUMNS, Math.floor(toNumber(value) ?? least)))

function readRowHeight(element: MaybeElement): TableRow['height'] {
  const value = twips(element, 'w:val')
  const rule = element?.attributes['w:hRule']
  // A height of zero counts as none, and a rule other than `exact` or `auto` is a minimum.
  return value && rule !== 'auto' ? { rule: rule === 'exact' ? rule : 'atLeast', value } : undefined
}

/** The table style's own formatting, then its conditional formats for this cell. */
function styleSources(position: CellPosition, { properties, chain }: Table): XmlElement[] {
  const size = (name: string) => toNumber(strongest(properties, name)?.attributes['w:val'])
  const bands = { rows: size('w:tblStyleRowBandSize'), columns: size('w:tblStyleColBandSize') }
  const conditions = tableStyleConditions(
    position,
    readTableLook(strongest(properties, 'w:tblLook')),
    bands,
  )
  // Formats are grouped by condition first and by style second. A `firstRow` format from a base
  // style therefore still beats a `band1Horz` format from the style built on it, while within one
  // condition the derived style wins.
  const formats = chain.flatMap(style => childrenNamed(style.element, 'w:tblStylePr'))
  return [
    ...chain.map(style => style.element),
    ...conditions.flatMap(type =>
      formats.filter(({ attributes }) => attributes['w:type'] === type),
    ),
  ]
}

function readCell(element: XmlElement, position: CellPosition, column: number, table: Table) {
  const { context } = table
  const sources = styleSources(position, table)
  const properties = child(element, 'w:tcPr')
  const own = [...sources.map(source => child(source, 'w:tcPr')), properties]
  // Margins from the cell or its styles outrank those for the whole table. At either level a
  // `w:left` found anywhere is taken before `w:start`.
  const margin = (...sides: string[]) => {
    const given = (cascade: Cascade, name: string) =>
      sides.map(side => strongest(cascade, name, side)).find(Boolean)
    return twips(given(own, 'w:tcMar') ?? given(table.properties, 'w:tblCellMar'), 'w:w')
  }
  const marginLeft = margin('w:left', 'w:start') ?? DEFAULT_SIDE_MARGIN
  const marginRight = margin('w:right', 'w:end') ?? DEFAULT_SIDE_MARGIN
  const span = columnCount(childValue(properties, 'w:gridSpan'), 1)
  // The cell's layers replace those of the surroundings, so an outer table's style does not leak
  // into a nested one. The grid moves to `cellGrid`; in a nested table `grid` is already
  // undefined, and the value handed down is kept.
  const blocks = context.readBlocks(element.children, {
    ...context,
    inCell: true,
    grid: undefined,
    cellGrid: context.grid ?? context.cellGrid,
    layers: sources.map(source =>
      readLayer(child(source, 'w:pPr'), child(source, 'w:rPr'), context.styles.themeFonts),
    ),
  })
  // The width is what remains for text: columns of 100 and 120 under a span of 2, less two margins
  // of 5.4, leave 209.2. A merge element without a value continues the cell above.
  const cell: TableCell = {
    blocks,
    column,
    span,
    width: sum(table.columns.slice(column, column + span)) - marginLeft - marginRight,
    preferred: readWidth(child(properties, 'w:tcW')),
    marginLeft,
    marginRight,
    marginTop: margin('w:top') ?? 0,
    marginBottom: margin('w:bottom') ?? 0,
    vertical: /^(tbRl|btLr|tbLr|rl|lr)V?$/.test(childValue(properties, 'w:textDirection') ?? ''),
    verticalMerge:
      child(properties, 'w:vMerge') &&
      (childValue(properties, 'w:vMerge') === 'restart' ? 'restart' : 'continue'),
  }
  // The property cascade goes back with the cell because the row needs it to find the borders.
  return { cell, own }
}

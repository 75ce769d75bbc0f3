import { LineRuleType, Paragraph, Table, TableCell, TableRow, WidthType } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import { type BuildState, type DocxBlock, type MapNode, paragraphAfterBreaks } from './build-state'
import { parseColor, shadingOf } from './values'

const HEADER_SHADING = 'F0F0F0'
const GAP_BELOW_TWIPS = 160

export function mapTable(table: RichContentNode, state: BuildState, mapNode: MapNode): DocxBlock[] {
  const rows = (table.content ?? [])
    .map(row => row.content ?? [])
    .filter((cells, index, all) => cells.length > 0 || isSpanned(all, index))
  if (rows.length === 0) return []
  // A table cannot start a page by itself: a paragraph of no height does it.
  const breaks = state.flow.pendingPageBreaks > 0 ? paragraphAfterBreaks(state, emptyLine(1)) : []
  const columnCount = Math.max(
    ...rows.map(cells => cells.reduce((sum, cell) => sum + spanOf(cell, 'colspan'), 0)),
  )
  // Word repeats these on each page that the table reaches
  const headCount = rows.findIndex(cells => cells.some(({ type }) => type !== 'tableHeader'))
  const columnWidth = Math.floor(state.contentWidthTwips / columnCount)
  const mapCell = (cell: RichContentNode) =>
    createCell(
      cell,
      { ...state, isInTable: true, contentWidthTwips: columnWidth * spanOf(cell, 'colspan') },
      mapNode,
    )
  return [
    ...breaks,
    new Table({
      width: { size: 100, type: WidthType.PERCENTAGE },
      columnWidths: Array(columnCount).fill(columnWidth),
      rows: rows.map(
        (cells, index) =>
          new TableRow({
            cantSplit: true,
            tableHeader: index < headCount,
            children: cells.map(mapCell),
          }),
      ),
    }),
    // Word makes one table of two that touch, and leaves no space after one.
    new Paragraph(emptyLine(GAP_BELOW_TWIPS)),
  ]
}

const emptyLine = (line: number) => ({
  spacing: { before: 0, after: 0, line, lineRule: LineRuleType.EXACT },
})

function createCell(cell: RichContentNode, state: BuildState, mapNode: MapNode): TableCell {
  const children = (cell.content ?? []).flatMap(child => mapNode(child, state))
  return new TableCell({
    children: children.length > 0 ? children : [new Paragraph({})],
    // without it Word sizes columns to their text, and LibreOffice by the grid
    width: { size: state.contentWidthTwips, type: WidthType.DXA },
    shading: shadingOf(
      parseColor(cell.attrs?.cellBackground) ??
        (cell.type === 'tableHeader' ? HEADER_SHADING : undefined),
    ),
    columnSpan: spanOf(cell, 'colspan'),
    rowSpan: spanOf(cell, 'rowspan'),
  })
}

/** Whether a merged cell reaches down into this row, which may have no cells of its own. */
const isSpanned = (rows: readonly (readonly RichContentNode[])[], index: number) =>
  rows
    .slice(0, index)
    .some((cells, above) => cells.some(cell => above + spanOf(cell, 'rowspan') > index))

const spanOf = ({ attrs }: RichContentNode, name: 'colspan' | 'rowspan') =>
  Math.max(1, Math.floor(Number(attrs?.[name])) || 1)

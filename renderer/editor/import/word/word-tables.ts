/*
 * Reads a Word table into HTML in two passes. Each row is read first, so a cell merged downwards
 * can still raise the row count of the cell it began in, and the tags are written after that. Rows
 * share one map of cells by grid column, and nested blocks go back through the context.
 */
import { child, childValue, onOff, toNumber, type XmlElement } from '@word-layout/package/xml'
import { unwrapped } from '@word-layout/read/content-controls'
import type { WordContext } from './word-context'
import { writeBlocks } from './write-blocks'

type Cell = { readonly html: string; readonly columns: number; rows: number }

/** Returns the HTML of a table. */
export function writeTable(table: XmlElement, context: WordContext): string {
  /** By column: a cell may go on in the rows below it. */
  const above = new Map<number, Cell>()
  const rows = unwrapped(table.children, 'w:tr')
    .filter(row => !child(child(row, 'w:trPr'), 'w:del'))
    .map(row => ({ row, cells: readCells(row, above, context) }))
  let isHead = true
  const html = rows.map(({ row, cells }) => {
    // Once one row lacks the mark, the rows below it are no head, even if they are marked.
    isHead &&= Boolean(onOff(child(row, 'w:trPr'), 'w:tblHeader'))
    return `<tr>${cells.map(cell => writeCell(cell, isHead ? 'th' : 'td')).join('')}</tr>`
  })
  return html.length > 0 ? `<table>${html.join('')}</table>` : ''
}

function readCells(row: XmlElement, above: Map<number, Cell>, context: WordContext): Cell[] {
  let column = toNumber(childValue(child(row, 'w:trPr'), 'w:gridBefore')) ?? 0
  return unwrapped(row.children, 'w:tc').flatMap(element => {
    const properties = child(element, 'w:tcPr')
    const start = column
    const columns = toNumber(childValue(properties, 'w:gridSpan')) ?? 1
    column += columns
    // A bare w:vMerge continues the cell at the same grid column: "restart" and two bare marks
    // below give rows 3. With no cell above, it becomes a cell itself.
    const goesOn = child(properties, 'w:vMerge') && childValue(properties, 'w:vMerge') !== 'restart'
    const upper = goesOn && above.get(start)
    if (upper) {
      upper.rows++
      return []
    }
    const html = writeBlocks(context.readBlocks(element.children, context))
    const cell = { html, columns, rows: 1 }
    above.set(start, cell)
    return [cell]
  })
}

function writeCell({ html, columns, rows }: Cell, tag: string): string {
  const across = columns > 1 ? ` colspan="${columns}"` : ''
  const down = rows > 1 ? ` rowspan="${rows}"` : ''
  return `<${tag}${across}${down}>${html}</${tag}>`
}

import { attributesOf, childrenOf, isLooseNode, type LooseNode } from '../rich-content'
import { boundedSpan } from '../table-spans'
import type { RenderChildren } from './program-nodes'

const RULES = new Map<unknown, string>([
  ['center', ':---:'],
  ['right', '---:'],
])

/**
 * Markdown tables have a head and one line a row: the first row is the head, and blocks end in breaks.
 */
export function renderTable(table: LooseNode, render: RenderChildren): string {
  const cells = childrenOf(table)
    .filter(isLooseNode)
    .map(row => childrenOf(row).filter(isLooseNode))
  const placeCells = cellPlacer(render)
  const rows = cells.map(placeCells)
  const width = Math.max(0, ...rows.map(row => row.length))
  const [head, ...body] = rows.map(row => {
    const cells = [...row, ...Array<string>(width - row.length).fill('')]
    return `| ${cells.join(' | ')} |`
  })
  if (head === undefined || width === 0) return ''
  // word processors centre the head alone; a row under a cell of several rows does not have all columns
  const isWhole = (row: readonly LooseNode[]) =>
    row.reduce((sum, cell) => sum + columnsOf(cell), 0) === width
  const rules = (cells.slice(1).find(isWhole) ?? cells[0]!).flatMap(cell => {
    const [block] = childrenOf(cell).filter(isLooseNode)
    const rule = RULES.get(block && attributesOf(block).textAlign) ?? '---'
    return Array<string>(columnsOf(cell)).fill(rule)
  })
  const line = Array.from({ length: width }, (_, column) => ` ${rules[column] ?? '---'} |`)
  return [head, `|${line.join('')}`, ...body].join('\n')
}

/** Places the cells of one row after the other; those under a cell that spans several rows stay empty. */
function cellPlacer(render: RenderChildren) {
  const rowsCovered: number[] = []
  return (row: readonly LooseNode[]): string[] => {
    const texts: string[] = []
    const skipCovered = () => {
      for (; rowsCovered[texts.length]; texts.push('')) rowsCovered[texts.length]! -= 1
    }
    for (const cell of row) {
      skipCovered()
      for (const text of renderCell(cell, render)) {
        rowsCovered[texts.length] = boundedSpan('rowspan', attributesOf(cell).rowspan) - 1
        texts.push(text)
      }
    }
    skipCovered()
    return texts
  }
}

const columnsOf = (cell: LooseNode) => boundedSpan('colspan', attributesOf(cell).colspan)

/** A cell over several columns leaves the others empty. */
function renderCell(cell: LooseNode, render: RenderChildren): string[] {
  const text = render(childrenOf(cell).map(onOneLine), '\n')
    .replace(/\|/g, '\\|')
    .replace(/^\\\n/gm, '<br>')
    .replace(/[ \t]*\n+[ \t]*/g, '<br>')
  return [text, ...Array<string>(columnsOf(cell) - 1).fill('')]
}

/** In a cell, the signs of a heading would be part of its words, and so would the breaks between the lines of code. */
function onOneLine(block: unknown): unknown {
  if (!isLooseNode(block)) return block
  if (block.type === 'heading') return { ...block, type: 'paragraph' }
  return block.type === 'codeBlock'
    ? { type: 'paragraph', content: childrenOf(block).flatMap(codeLines) }
    : block
}

const codeLines = (code: unknown): LooseNode[] =>
  isLooseNode(code) && typeof code.text === 'string'
    ? code.text
        .split('\n')
        .flatMap((text, at) => [
          ...(at > 0 ? [{ type: 'hardBreak' }] : []),
          ...(text ? [{ type: 'text', text, marks: [{ type: 'code' }] }] : []),
        ])
    : []

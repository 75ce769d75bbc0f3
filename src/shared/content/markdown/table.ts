import { attributesOf, childrenOf, isLooseNode, type LooseNode } from '../rich-content'
import type { RenderChildren } from './program-nodes'

/** Markdown tables have a head and one line a row: the first row is the head, blocks end in breaks. */
export function renderTable(table: LooseNode, render: RenderChildren): string {
  const rows = childrenOf(table)
    .filter(isLooseNode)
    .map(row =>
      childrenOf(row)
        .filter(isLooseNode)
        .flatMap(cell => renderCell(cell, render)),
    )
  const width = Math.max(0, ...rows.map(row => row.length))
  const [head, ...body] = rows.map(row => {
    const cells = [...row, ...Array<string>(width - row.length).fill('')]
    return `| ${cells.join(' | ')} |`
  })
  if (head === undefined || width === 0) return ''
  return [head, `|${' --- |'.repeat(width)}`, ...body].join('\n')
}

/** A cell over several columns leaves the others empty. */
function renderCell(cell: LooseNode, render: RenderChildren): string[] {
  const text = render(childrenOf(cell), '\n')
    .replace(/\|/g, '\\|')
    .replace(/\s*\n+\s*/g, '<br>')
  const columns = Math.min(Number(attributesOf(cell).colspan) || 1, 100)
  return [text, ...Array<string>(Math.max(0, columns - 1)).fill('')]
}

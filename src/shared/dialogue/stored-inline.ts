import type { RichContentNode } from '../content/rich-content'

// The inline content of a stored block by offsets: text counts its length, any other node one.

const offsetTextOf = ({ type, text }: RichContentNode) =>
  text ?? (type === 'hardBreak' ? '\n' : '\ufffc')

export const storedBlockText = ({ content = [] }: RichContentNode) =>
  content.map(offsetTextOf).join('')

/** The inline nodes between two offsets, with their marks. */
export function inlineBetween(
  { content = [] }: RichContentNode,
  from: number,
  to = Number.POSITIVE_INFINITY,
): RichContentNode[] {
  let end = 0
  return content.flatMap(child => {
    const start = end
    end += offsetTextOf(child).length
    if (end <= from || start >= to || from >= to) return []
    if (child.text === undefined) return child
    return { ...child, text: child.text.slice(Math.max(0, from - start), to - start) }
  })
}

export const cutStoredBlock = <Block extends RichContentNode>(
  block: Block,
  from: number,
  to?: number,
): Block => ({ ...block, content: inlineBetween(block, from, to) })

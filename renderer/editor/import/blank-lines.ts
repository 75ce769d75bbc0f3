import { Fragment, type Node } from '@tiptap/pm/model'

type Blocks = readonly Node[]

export type Spacing = {
  /** Whether it is a whole text: blank lines at its start and end mean nothing. */
  readonly isWhole?: boolean
  /** Whether the writer wants blank lines between paragraphs. */
  readonly isSpacingKept?: boolean
}

/** Between two written blocks, above the first one or below the last one. */
type Gap = { readonly above?: Node; readonly lines: Blocks; readonly below?: Node }

const isParagraph = (block?: Node) => block?.type.name === 'paragraph'
const isBlankLine = (block: Node) => isParagraph(block) && block.childCount === 0
const isVerse = ({ children }: Node) => children.some(({ type }) => type.name === 'hardBreak')

/** Whether a block is part of the running text, and neither parts it nor is a note below it. */
const isText = (block?: Node) =>
  block !== undefined &&
  !/^(?:heading|entityHeading|horizontalRule|decoration)$/.test(block.type.name) &&
  !block.textContent.startsWith('[^')

function gapsOf(blocks: Blocks): readonly Gap[] {
  const written = [...blocks.keys()].filter(at => !isBlankLine(blocks[at]!))
  return [...written, blocks.length].map((end, at) => {
    const start = written[at - 1] ?? -1
    const [above, below] = [blocks[start], blocks[end]]
    // Word needs a line between a table and what follows
    const isAfterTable = below && above?.type.name === 'table'
    return { above, lines: blocks.slice(start + (isAfterTable ? 2 : 1), end), below }
  })
}

/** Whether a blank line stands between most paragraphs, and not only between scenes. Two paragraphs can't tell. */
export function hasSpacedParagraphs({ children }: { readonly children: Blocks }): boolean {
  const gaps = gapsOf(children).filter(({ above, below }) => isText(above) && isText(below))
  return gaps.length > 1 && gaps.filter(({ lines }) => lines.length > 0).length > gaps.length / 2
}

/**
 * A blank line separates scenes, and stanzas. Where there is one between most paragraphs, it only makes space, and it
 * takes two of them to separate scenes.
 */
export function withoutSpacing(
  blocks: Fragment,
  { isWhole = false, isSpacingKept = false }: Spacing = {},
): Fragment {
  const { content } = blocks
  if (!content.some(isBlankLine) || content.every(isBlankLine)) return blocks
  const gaps = gapsOf(content)
  const leastCount = hasSpacedParagraphs({ children: content }) ? 2 : 1
  const isClosed = (gap?: Gap) =>
    gap?.lines.length === 0 && isParagraph(gap.above) && isParagraph(gap.below)
  const keptLines = ({ above, lines, below }: Gap, at: number): Blocks => {
    if (!above || !below) return isWhole ? [] : lines.slice(0, 1)
    if (!isText(above) || !isText(below)) return []
    if (isSpacingKept) return lines
    const isBetweenStanzas =
      (isVerse(above) || isClosed(gaps[at - 1])) && (isVerse(below) || isClosed(gaps[at + 1]))
    return lines.slice(0, lines.length >= leastCount || isBetweenStanzas ? 1 : 0)
  }
  return Fragment.fromArray(
    gaps.flatMap((gap, at) => [...keptLines(gap, at), ...(gap.below ? [gap.below] : [])]),
  )
}

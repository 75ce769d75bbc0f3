import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import { Extension } from '@tiptap/core'
import type { Fragment, Node, ResolvedPos, Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import { writeNumber } from '@word-layout/numbers/number-formats'

/** Plain text for the clipboard, with the numbers of lists, and tables as spreadsheets read them. */
export const CopiedText = Extension.create({
  name: 'copiedText',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        clipboardTextSerializer: (slice, { state }) => writeSlice(slice, state.selection.$from),
      },
    }),
  ],
})

const LISTS = ['orderedList', 'bulletList', 'taskList']
const NUMBER_FORMATS = new Map<unknown, string>([
  ['a', 'lowerLetter'],
  ['A', 'upperLetter'],
  ['i', 'lowerRoman'],
  ['I', 'upperRoman'],
])

/** Text from within one item or cell is copied without its list or table. */
function writeSlice(slice: Slice, $from: ResolvedPos): string {
  let content = countedOn(slice.content, $from, slice.openStart)
  for (let depth = Math.min(slice.openStart, slice.openEnd); depth > 0; depth -= 1) {
    const { firstChild: outer, childCount } = content
    const isWhole = childCount > 1 || !outer || outer.isTextblock
    if (isWhole || (outer.childCount > 1 && /List$|^table/.test(outer.type.name))) break
    content = outer.content
  }
  return writeBlocks(content, content.firstChild?.type.name === 'tableRow' ? '\n' : '\n\n')
}

/** If the copy begins at the third item of a list, so does its numbering. */
function countedOn(content: Fragment, $from: ResolvedPos, openDepth: number, depth = 1): Fragment {
  const first = content.firstChild
  if (!first || first.isTextblock || depth > openDepth) return content
  const { start } = first.attrs
  const attrs =
    first.type.name === 'orderedList'
      ? { ...first.attrs, start: start + $from.index(depth) }
      : first.attrs
  const inner = countedOn(first.content, $from, openDepth, depth + 1)
  return content.replaceChild(0, first.type.create(attrs, inner, first.marks))
}

const writeBlocks = ({ content }: Fragment, separator: string) =>
  content.filter(isWritten).map(writeBlock).join(separator)

const isWritten = ({ type }: Node) => !type.isLeaf || type.name === 'horizontalRule'

function writeBlock(node: Node): string {
  const { type, content } = node
  if (node.isTextblock) return node.textBetween(0, content.size, undefined, writeLeaf)
  if (LISTS.includes(type.name))
    return content.content.map((item, at) => writeItem(item, markerOf(node, item, at))).join('\n')
  if (type.name === 'table') return writeBlocks(content, '\n')
  if (type.name === 'tableRow') return content.content.map(writeCell).join('\t')
  return type.name === 'horizontalRule' ? '* * *' : writeBlocks(content, '\n\n')
}

function writeLeaf({ type, attrs }: Node): string {
  if (type.name === 'hardBreak') return '\n'
  return type.name === 'entityMention' ? getEntityMentionLabel(attrs) : ''
}

function markerOf({ type, attrs }: Node, item: Node, at: number): string {
  if (type.name === 'taskList') return item.attrs.checked ? '☒' : '☐'
  if (type.name === 'bulletList') return '•'
  return `${writeNumber(attrs.start + at, NUMBER_FORMATS.get(attrs.type) ?? 'decimal')}.`
}

/** Further lines are indented to line up with the first. */
const writeItem = (item: Node, marker: string) =>
  `${marker} ${writeBlocks(item.content, '\n').replace(/\n(?=.)/g, `\n${' '.repeat(marker.length + 1)}`)}`

const writeCell = (cell: Node) => writeBlocks(cell.content, ' ').replace(/\s*\n\s*/g, ' ')

/*
 * Copies a tree of nodes with text colours suited to white paper. What lies behind the words
 * decides: a highlight, the background of a cell around them, or the paper itself.
 */
import type { RichContentMark, RichContentNode } from '@shared/content/rich-content'
import { formatOklch, parseOklch, themeColorToHex } from '@themes/color/read-color'

/* `blocks.css` has the same bounds for a light page. */
const LIGHTEST_INK = 0.64
const LIGHTEST_DARK_HIGHLIGHT = 0.65

/** Words that were coloured by night are printed in a shade that can be read on white paper, if they stand on it. */
export const withInkOnPaper = (
  nodes: readonly RichContentNode[],
  isOnPaper = true,
): RichContentNode[] =>
  nodes.map(node => ({
    ...node,
    ...(node.marks && { marks: readableMarks(node.marks, isOnPaper) }),
    ...(node.content && {
      content: withInkOnPaper(node.content, isOnPaper && !node.attrs?.cellBackground),
    }),
  }))

function readableMarks(
  marks: readonly RichContentMark[],
  isOnPaper: boolean,
): readonly RichContentMark[] {
  const style = marks.find(({ type }) => type === 'textStyle')
  const highlight = marks.find(({ type }) => type === 'highlight')
  // In a coloured cell the words keep their marks. A highlight covers the cell, so highlighted
  // words go on even there.
  if (!highlight && !isOnPaper) return marks
  const own = style?.attrs?.color
  // On a highlight the writer's colour stays, and words without one get white or black. On paper
  // their own colour is darkened if need be.
  const ink = highlight ? own || inkOnHighlight(highlight.attrs?.color) : darkened(own)
  if (!ink || ink === own) return marks
  // The new mark takes the place of the old style but stands first; the other marks keep their
  // order.
  const inked = { type: 'textStyle', attrs: { ...style?.attrs, color: ink } }
  return [inked, ...marks.filter(mark => mark !== style)]
}

const readColor = (color: unknown) => (typeof color === 'string' ? parseOklch(color) : null)

function inkOnHighlight(highlight: unknown) {
  const ground = readColor(highlight)
  return ground && (ground.channels[0] < LIGHTEST_DARK_HIGHLIGHT ? '#ffffff' : '#000000')
}

function darkened(own: unknown) {
  const color = readColor(own)
  // A colour that can't be read, or is dark enough, is returned as it came, which the caller takes
  // as no change. `#f5f5f5` is lighter than 0.64 and is set to that lightness with its hue kept,
  // while `#262626` stays.
  if (!color || color.channels[0] <= LIGHTEST_INK) return own
  const [, chroma, hue] = color.channels
  return themeColorToHex(formatOklch([LIGHTEST_INK, chroma, hue]))
}

import { DropCapType, FrameAnchorType, FrameWrap, LineRuleType, Paragraph } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import {
  DROP_CAP_GAP_EM,
  dropCapFontSize,
  dropCapInitial,
  joinInitial,
  normalizeDropCapLines,
} from '../typography/drop-cap'
import { inlineText, processInlineContent, type RunStyle } from './inline-runs'
import type { DocxBlockTypography } from './options'
import { pixelsToTwips, toHalfPoints } from './units'

/** Times New Roman at 12 points, single spaced. */
const PLAIN_TYPE = { fontSizePx: 16, lineHeightPx: 18.4 }

/** With exact line spacing, Word leaves this share of a line below the baseline. */
const DESCENT_SHARE = 0.2

/**
 * Word keeps a drop cap as a framed paragraph that holds the letter alone, right before the paragraph
 * with the rest of the text.
 */
export function splitDropCap(
  block: RichContentNode,
  typography: DocxBlockTypography | undefined,
  style: RunStyle,
) {
  const lines = normalizeDropCapLines(block.attrs?.dropCapLines)
  const [first, ...others] = joinInitial(block.content) ?? []
  const text = first ? inlineText(first) : ''
  const letter = dropCapInitial(text)
  if (!lines || !letter.trim()) return null
  const { fontSizePx, lineHeightPx } = typography ?? PLAIN_TYPE
  const initial = { type: 'text', text: letter, marks: first?.marks }
  const frame = new Paragraph({
    keepNext: true,
    spacing: { after: 0, line: pixelsToTwips(lines * lineHeightPx), lineRule: LineRuleType.EXACT },
    frame: {
      type: 'absolute',
      position: { x: 0, y: 0 },
      width: 0,
      height: 0,
      anchor: { horizontal: FrameAnchorType.TEXT, vertical: FrameAnchorType.TEXT },
      dropCap: DropCapType.DROP,
      lines,
      wrap: FrameWrap.AROUND,
      space: { horizontal: pixelsToTwips(fontSizePx * DROP_CAP_GAP_EM), vertical: 0 },
    },
    children: processInlineContent([initial], {
      ...style,
      size: toHalfPoints(dropCapFontSize(lines, fontSizePx, lineHeightPx)),
      position: `${-Math.round((lines - 1) * lineHeightPx * DESCENT_SHARE * 0.75)}pt`,
    }),
  })
  return { frame, rest: [{ ...initial, text: text.slice(letter.length) }, ...others] }
}

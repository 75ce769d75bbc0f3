import { Footer, Header, type ISpacingProperties, Paragraph, SimpleField, TextRun } from 'docx'
import type { PrintedSection, RunningText } from '../manuscript/running-texts'
import type { DocxStyleTokens } from './options'
import { attrString, getAlignment } from './values'

type Bands = Pick<PrintedSection, 'header' | 'footer'>

/**
 * The running texts of a section. One without any gets an empty one where others have theirs, or Word would
 * go on with that of the section before.
 */
export function createRunningTexts(
  { header, footer }: Bands,
  sections: readonly Bands[],
  { page, baseStyle }: DocxStyleTokens,
) {
  const lineTwips = (baseStyle?.sizeHalfPoints ?? 24) * 10 * (baseStyle?.lineSpacing ?? 1)
  /** Both bands begin at the edge of the paper, where printers cut off a line. */
  const centreIn = (marginTwips = 0) => Math.max(0, Math.round((marginTwips - lineTwips) / 2))
  const above = { before: centreIn(page?.marginTopTwips) }
  const below = { after: centreIn(page?.marginBottomTwips) }
  return {
    headers: sections.some(each => each.header)
      ? { default: new Header({ children: [runningLine(header, above)] }) }
      : undefined,
    footers: sections.some(each => each.footer)
      ? { default: new Footer({ children: [runningLine(footer, below)] }) }
      : undefined,
  }
}

function runningLine(text: RunningText | undefined, spacing: ISpacingProperties): Paragraph {
  if (!text) return new Paragraph({})
  return new Paragraph({
    spacing,
    alignment: getAlignment(text.textAlign),
    children: text.pieces.flatMap((piece, index) => [
      ...(index > 0 ? [new SimpleField('PAGE', '')] : []),
      ...(piece ? [new TextRun(attrString(piece))] : []),
    ]),
  })
}

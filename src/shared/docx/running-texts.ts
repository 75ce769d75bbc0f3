import { Footer, Header, type ISpacingProperties, Paragraph, SimpleField, TextRun } from 'docx'
import type { DocxStyleTokens } from './options'
import { attrString, getAlignment } from './values'

export function createRunningHeaderFooter(
  title: string,
  { submission, docxGeometry, baseStyle }: DocxStyleTokens,
) {
  const lineTwips = (baseStyle?.sizeHalfPoints ?? 24) * 10 * (baseStyle?.lineSpacing ?? 1)
  /** Both bands begin at the edge of the paper, where printers cut off a line. */
  const centreIn = (marginTwips = 0) => Math.max(0, Math.round((marginTwips - lineTwips) / 2))
  const page = docxGeometry?.page
  const header = docxGeometry?.hasHeaderRegion !== false && submission?.headerTemplate?.trim()
  const footer = docxGeometry?.hasFooterRegion !== false && submission?.footerTemplate?.trim()
  const band = (template: string, textAlign: string, spacing: ISpacingProperties) => ({
    children: [
      new Paragraph({
        spacing,
        alignment: getAlignment(textAlign),
        children: templateToDocxChildren(template, title),
      }),
    ],
  })
  return {
    headers: header
      ? {
          default: new Header(
            band(header, submission?.headerTextAlign ?? 'right', {
              before: centreIn(page?.marginTopTwips),
            }),
          ),
        }
      : undefined,
    footers: footer
      ? {
          default: new Footer(
            band(footer, submission?.footerTextAlign ?? 'left', {
              after: centreIn(page?.marginBottomTwips),
            }),
          ),
        }
      : undefined,
  }
}

function templateToDocxChildren(template: string, title: string) {
  return template.split('{page}').flatMap((piece, index) => {
    const text = attrString(piece.replaceAll('{title}', () => title))
    return [
      ...(index > 0 ? [new SimpleField('PAGE', '')] : []),
      ...(text ? [new TextRun(text)] : []),
    ]
  })
}

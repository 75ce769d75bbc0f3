import { Footer, Header, Paragraph, SimpleField, TextRun } from 'docx'
import type { DocxStyleTokens } from './options'
import { attrString, getAlignment } from './values'

export function createRunningHeaderFooter(
  title: string,
  { submission, docxGeometry }: DocxStyleTokens,
) {
  const header = docxGeometry?.hasHeaderRegion !== false && submission?.headerTemplate?.trim()
  const footer = docxGeometry?.hasFooterRegion !== false && submission?.footerTemplate?.trim()
  const band = (template: string, textAlign: string) => ({
    children: [
      new Paragraph({
        alignment: getAlignment(textAlign),
        children: templateToDocxChildren(template, title),
      }),
    ],
  })
  return {
    headers: header
      ? { default: new Header(band(header, submission?.headerTextAlign ?? 'right')) }
      : undefined,
    footers: footer
      ? { default: new Footer(band(footer, submission?.footerTextAlign ?? 'left')) }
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

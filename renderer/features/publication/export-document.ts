import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import { readCustomFonts } from './assets/custom-fonts'
import { collectFontFaces } from './assets/page-fonts'
import { markStoredPictures, splitAtPictures } from './assets/stored-pictures'
import { findUnreadablePictures, withoutPictures } from './assets/unreadable-pictures'
import type { DocumentExportFormat } from './export-formats'
import { buildExportDocumentBody } from './html/document-html'
import { DOCUMENT_PAGE_CSS, DOCUMENT_PRINT_CSS } from './html/document-styles'
import { buildHtmlPage } from './html/html-page'
import { collectDocumentAssets } from './model/document-assets'
import { type ExportDocument, withConceptMetadata } from './model/export-document'
import { withInkOnPaper } from './model/ink-on-paper'
import { readWriter } from './model/writer'
import { reportLosses } from './report-losses'

/** Saves one segment or concept. */
export async function exportDocument(
  format: DocumentExportFormat,
  { content, ...document }: ExportDocument,
): Promise<string | null> {
  const unreadable = await findUnreadablePictures(
    format,
    collectDocumentAssets(content).imageSources,
  )
  const path = await saveDocument(format, {
    ...document,
    content: {
      ...content,
      content: withInkOnPaper(withoutPictures(content.content ?? [], unreadable)),
    },
  })
  if (path) reportLosses({ pictures: unreadable.size })
  return path
}

async function saveDocument(
  format: DocumentExportFormat,
  document: ExportDocument,
): Promise<string | null> {
  const { title, content } = document
  if (format === 'Markdown')
    return window.api.saveExportFile({
      kind: 'markdown',
      fileName: title,
      contents: splitAtPictures(
        `${richContentToMarkdown(markStoredPictures(withConceptMetadata(document)))}\n`,
      ),
    })
  const writer = await readWriter(content)
  switch (format) {
    case 'Word': {
      const { exportDocumentDocx } = await import('./word/export-docx')
      return exportDocumentDocx(title, withConceptMetadata(document), {
        ...writer,
        customFonts: await readCustomFonts(),
      })
    }
    case 'Html': {
      const body = await buildExportDocumentBody(document, { isForPrint: false, ...writer })
      return window.api.saveExportFile({
        kind: 'html',
        fileName: title,
        contents: splitAtPictures(
          buildHtmlPage({ title, ...writer, css: DOCUMENT_PAGE_CSS, body }),
        ),
      })
    }
    case 'Pdf': {
      const { fontFamilies, characters } = collectDocumentAssets(content)
      const css = (await collectFontFaces(fontFamilies, characters.join(''))) + DOCUMENT_PRINT_CSS
      const body = await buildExportDocumentBody(document, { isForPrint: true, ...writer })
      return window.api.exportPdfFromHtml({
        title,
        html: buildHtmlPage({ title, ...writer, css, body, isSealed: true }),
      })
    }
  }
}

import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { translate } from '@pages/foundation/texts/translate'
import { richContentToMarkdown } from '@shared/content/markdown/rich-content-to-markdown'
import { readCustomFonts } from './assets/custom-fonts'
import { ImageFailure } from './assets/read-asset'
import { markStoredPictures, splitAtPictures } from './assets/stored-pictures'
import type { ExportFormat } from './export-formats'
import { withCurrentNames } from './model/current-names'
import { collectDocumentAssets } from './model/document-assets'
import { documentStyleFromSegmentAppearance } from './model/document-style'
import {
  buildManuscriptExportModel,
  type ManuscriptExportModel,
  resolveReaderCover,
} from './model/export-model'
import { type ManuscriptPart, textBlock } from './model/merged-document'
import { readWriter } from './model/writer'

type Options = {
  /** For the PDF; an EPUB always has its cover. */
  readonly includeCover: boolean
}

/** Saves a whole manuscript. */
export async function exportManuscript(
  format: ExportFormat,
  manuscriptId: number,
  options: Options,
): Promise<string | null> {
  const book = await readBook(manuscriptId)
  try {
    return await exportBook(format, book, options)
  } catch (error) {
    throw error instanceof ImageFailure ? withPlace(error, book.model) : error
  }
}

/** Each format loads its own code. */
async function exportBook(
  format: ExportFormat,
  { model, ...book }: Awaited<ReturnType<typeof readBook>>,
  { includeCover }: Options,
): Promise<string | null> {
  const fileName = model.title
  switch (format) {
    case 'Word':
      return (await import('./word/export-docx')).exportManuscriptDocx(model, {
        ...book.writer,
        customFonts: await readCustomFonts(),
      })
    case 'Pdf':
      return (await import('./pdf/manuscript-pdf')).exportManuscriptPdf(model, {
        author: book.writer.author,
        cover: includeCover ? book.cover : undefined,
      })
    case 'Html': {
      const html = await (await import('./html/manuscript-html')).buildManuscriptHtml(model, {
        ...book.writer,
        customFonts: await readCustomFonts(),
      })
      return window.api.saveExportFile({
        kind: 'html',
        fileName,
        contents: splitAtPictures(html),
      })
    }
    case 'Epub': {
      const data = await (await import('./epub/manuscript-epub')).buildManuscriptEpub(model, {
        ...book,
        ...book.writer,
        customFonts: await readCustomFonts(),
      })
      return window.api.exportEpub({ data, defaultFileName: fileName })
    }
    case 'Markdown': {
      const content = [
        textBlock('heading', model.title, { level: 1 }),
        ...(model.document.content ?? []),
      ]
      return window.api.saveExportFile({
        kind: 'markdown',
        fileName,
        contents: splitAtPictures(
          `${richContentToMarkdown(markStoredPictures({ type: 'doc', content }))}\n`,
        ),
      })
    }
  }
}

/** Says which segment the writer has to mend: a book may have a hundred. */
function withPlace({ message, source }: ImageFailure, { parts }: ManuscriptExportModel): Error {
  const shows = ({ nodes }: ManuscriptPart) =>
    collectDocumentAssets({ type: 'doc', content: nodes }).imageSources.includes(source)
  const entry = parts.find(shows)?.entry
  if (entry?.type !== 'segment') return new Error(message)
  const title = entry.title || translate('navigation.untitledSegment')
  return new Error(translate('manuscript.export.imagePlace', { problem: message, title }))
}

/** Read afresh and past the query cache, once the last word that was typed is stored. */
async function readBook(manuscriptId: number) {
  if ((await waitForEditorSaves()) !== 'saved')
    throw new Error(translate('manuscript.export.unsavedText'))
  const [manuscript, rows, writer] = await Promise.all([
    window.api.getManuscriptById(manuscriptId),
    window.api.getManuscriptContent(manuscriptId),
    readWriter(),
  ])
  if (!manuscript) throw new Error(translate('manuscript.reader.missing'))
  const [images, names, { segmentAppearance }] = await Promise.all([
    window.api.getProjectImages(manuscript.project_id),
    window.api.getCurrentNames(manuscript.project_id),
    window.api.getEditorViewPreferences(manuscript.project_id),
  ])
  return {
    model: buildManuscriptExportModel(
      manuscript,
      withCurrentNames(rows, names),
      documentStyleFromSegmentAppearance(segmentAppearance),
    ),
    cover: resolveReaderCover(manuscript, images),
    images,
    writer,
    updatedAt: manuscript.updated_at,
  }
}

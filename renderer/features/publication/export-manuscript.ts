/*
 * Exports a whole manuscript in the chosen format and resolves to the path it was saved under, or
 * null. The book is first read into one object: model, cover, writer, fonts. Pictures that can't
 * be read are then taken out of a copy, since the export must work without them, and the copy goes
 * to the builder of the format. Only after a save are the losses reported, from the untouched
 * book. Unsaved text or a missing manuscript throws before anything is built.
 */
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { translate } from '@pages/foundation/texts/translate'
import { readCustomFonts } from './assets/custom-fonts'
import { findMissingFonts } from './assets/missing-fonts'
import { splitAtPictures } from './assets/stored-pictures'
import { findUnreadablePictures, withoutPictures } from './assets/unreadable-pictures'
import type { ExportFormat } from './export-formats'
import { withCurrentNames } from './model/current-names'
import { collectDocumentAssets } from './model/document-assets'
import { documentStyleFromSegmentAppearance } from './model/document-style'
import { buildManuscriptExportModel, resolveReaderCover } from './model/export-model'
import { buildManuscriptMarkdown } from './model/manuscript-markdown'
import { buildMergedManuscriptDocument } from './model/merged-document'
import { readWriter } from './model/writer'
import { reportLosses } from './report-losses'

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
  // The cover goes through the same check as the pictures in the text, so a lost cover is counted
  // with them.
  const unreadable = await findUnreadablePictures(format, [
    ...collectDocumentAssets(book.model.document).imageSources,
    ...(book.cover ? [book.cover.source] : []),
  ])
  // The book itself stays whole, because titlesWith can only find the segments whose parts still
  // hold the lost pictures.
  const readable = unreadable.size > 0 ? withoutBookPictures(book, unreadable) : book
  const path = await exportBook(format, readable, options)
  // A null path means that no file was written, so there is nothing to report. Missing fonts don't
  // matter to Markdown, which carries none.
  if (path)
    reportLosses({
      pictures: unreadable.size,
      titles: titlesWith(book, unreadable),
      fonts: format === 'Markdown' ? [] : book.missingFonts,
      hasPages: format === 'Pdf' || format === 'Word',
    })
  return path
}

/**
 * Derived from what readBook returns, so a field added there reaches the functions below without a
 * second declaration.
 */
type Book = Awaited<ReturnType<typeof readBook>>

/** Each format loads its own code. */
async function exportBook(
  format: ExportFormat,
  { model, ...book }: Book,
  { includeCover }: Options,
): Promise<string | null> {
  const fileName = model.title
  switch (format) {
    case 'Word':
      return (await import('./word/export-docx')).exportManuscriptDocx(model, {
        ...book.writer,
        customFonts: book.customFonts,
      })
    case 'Pdf':
      // The cover is undefined when it was not asked for, and also when withoutBookPictures has
      // dropped it.
      return (await import('./pdf/manuscript-pdf')).exportManuscriptPdf(model, {
        ...book.writer,
        cover: includeCover ? book.cover : undefined,
      })
    case 'Html': {
      const html = await (await import('./html/manuscript-html')).buildManuscriptHtml(model, {
        ...book.writer,
        customFonts: book.customFonts,
      })
      return window.api.saveExportFile({
        kind: 'html',
        fileName,
        contents: splitAtPictures(html),
      })
    }
    // The cover goes in with the rest of the book, whatever includeCover says. The writer's fields
    // are spread last, so they win over fields of the same name.
    case 'Epub': {
      const data = await (await import('./epub/manuscript-epub')).buildManuscriptEpub(model, {
        ...book,
        ...book.writer,
      })
      return window.api.exportEpub({ data, defaultFileName: fileName })
    }
    case 'Markdown':
      return window.api.saveExportFile({
        kind: 'markdown',
        fileName,
        contents: splitAtPictures(`${buildManuscriptMarkdown(model)}\n`),
      })
  }
}

/**
 * The model holds the content twice, in its parts and in the merged document. The document is
 * therefore built again from the filtered parts, or the lost pictures would still be in it.
 */
function withoutBookPictures({ model, cover, ...book }: Book, sources: ReadonlySet<string>): Book {
  const parts = model.parts.map(part => ({ ...part, nodes: withoutPictures(part.nodes, sources) }))
  return {
    ...book,
    model: { ...model, parts, document: buildMergedManuscriptDocument(parts) },
    cover: cover && !sources.has(cover.source) ? cover : undefined,
  }
}

/** A book may have a hundred segments. */
function titlesWith({ model, cover }: Book, sources: ReadonlySet<string>): string[] {
  const titles = model.parts.flatMap(({ entry, nodes }) => {
    const { imageSources } = collectDocumentAssets({ type: 'doc', content: nodes })
    // Entries without a name field are passed over. An empty name does get this far, and is shown
    // as the text for untitled segments.
    if (!('name' in entry) || !imageSources.some(source => sources.has(source))) return []
    return `“${entry.name || translate('navigation.untitledSegment')}”`
  })
  return cover && sources.has(cover.source)
    ? [translate('manuscript.cover.title'), ...titles]
    : titles
}

/** Read afresh and past the query cache, once the last word that was typed is stored. */
async function readBook(manuscriptId: number) {
  // Any outcome but 'saved' ends the export before the first read, so older text can't be exported
  // unnoticed.
  if ((await waitForEditorSaves()) !== 'saved')
    throw new Error(translate('manuscript.export.unsavedText'))
  const [manuscript, rows] = await Promise.all([
    window.api.getManuscriptById(manuscriptId),
    window.api.getManuscriptContent(manuscriptId),
  ])
  if (!manuscript) throw new Error(translate('manuscript.reader.missing'))
  // These reads need the project's id from the manuscript, so they can't join the pair above.
  const [images, names, { segmentAppearance }, customFonts] = await Promise.all([
    window.api.getProjectImages(manuscript.project_id),
    window.api.getCurrentNames(manuscript.project_id),
    window.api.getEditorViewPreferences(manuscript.project_id),
    readCustomFonts(),
  ])
  const model = buildManuscriptExportModel(
    manuscript,
    withCurrentNames(rows, names),
    documentStyleFromSegmentAppearance(segmentAppearance, customFonts),
  )
  return {
    model,
    cover: resolveReaderCover(manuscript, images),
    writer: await readWriter(model.document),
    customFonts,
    missingFonts: findMissingFonts(segmentAppearance, customFonts),
    updatedAt: manuscript.updated_at,
  }
}

/*
 * Builds the model of a manuscript in steps that rest on each other: the layout gives the text
 * column, its height goes into the entries, the entries become parts, and the parts are merged
 * into one document. It also finds the picture for the cover.
 */
import type { CoverPlacement } from '@shared/manuscript/cover'
import {
  type PublicationDocumentStyle,
  resolvePublicationContentRect,
  resolvePublicationLayout,
} from '@shared/manuscript/publication-layout'
import type { ManuscriptContentRow, ManuscriptDetail } from '@shared/manuscript/records'
import { printedSections } from '@shared/manuscript/running-texts'
import {
  buildManuscriptParts,
  buildMergedManuscriptDocument,
  type ManuscriptEntryCache,
} from './merged-document'
import { buildPublicationEntries } from './publication-entries'

export type ProjectImage = {
  readonly id: number
  readonly url: string
  readonly mime_type: string | null
}

export type ReaderCover = CoverPlacement & { readonly source: string }

/**
 * Derived from the function, so a field added to its result is at once part of the type.
 */
export type ManuscriptExportModel = ReturnType<typeof buildManuscriptExportModel>

/** What the reader and every export start from. */
export function buildManuscriptExportModel(
  manuscript: ManuscriptDetail,
  rows: readonly ManuscriptContentRow[],
  style: PublicationDocumentStyle,
  cache: ManuscriptEntryCache = new Map(),
) {
  const format = resolvePublicationLayout(manuscript.format.config, style)
  const column = resolvePublicationContentRect(
    format.publicationLayout.body,
    format.config.contentWidthPx,
  )
  // The layout has to be resolved first, because entries are built with the height of the column.
  const entries = buildPublicationEntries(manuscript.entries, rows, {
    bodyHeight: column.heightPx,
    startsChaptersOnNewPage: format.config.emptySpaceAfterSegments,
  })
  // Without a cache from the caller a new map is used, and nothing is carried over to the next
  // call.
  const parts = buildManuscriptParts(entries, style, cache)
  // The running texts get this same title, so a manuscript with a blank name is "Untitled
  // Manuscript" there, too.
  const title = manuscript.name.trim() || 'Untitled Manuscript'
  return {
    title,
    format,
    /** Where the text stands on a page. */
    column,
    sections: printedSections(manuscript, title, format),
    parts,
    document: buildMergedManuscriptDocument(parts),
  }
}

/** Undefined without a cover, or when its image has left the project. */
export function resolveReaderCover(
  { cover }: ManuscriptDetail,
  images: readonly ProjectImage[],
): ReaderCover | undefined {
  // Without a cover the id sought is undefined, which matches no image. An empty address counts as
  // no image as well.
  const source = images.find(({ id }) => id === cover?.imageId)?.url
  return cover && source
    ? { source, focalX: cover.focalX, focalY: cover.focalY, zoom: cover.zoom }
    : undefined
}

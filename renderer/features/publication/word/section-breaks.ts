import type { RichContentNode } from '@shared/content/rich-content'
import { FIRST_AUTOMATIC_ENTRY_ID } from '@shared/manuscript/vocabulary'
import type { ManuscriptExportModel } from '../model/export-model'
import { buildMergedManuscriptDocument } from '../model/merged-document'
import { breakSectionPages } from '../model/section-start'

/**
 * The book with a page break wherever a section has to start on a new page. Word gets all of it as one
 * section, so a section that starts on a right-hand page may come out on a left-hand one.
 */
export const withSectionPageBreaks = (
  model: Pick<ManuscriptExportModel, 'parts' | 'sections'>,
): RichContentNode =>
  buildMergedManuscriptDocument(
    breakSectionPages(model).map(({ part, needsBreak }) =>
      needsBreak
        ? { ...part, nodes: [automaticPageBreak(part.entry.sectionId), ...part.nodes] }
        : part,
    ),
  )

const automaticPageBreak = (sectionId: number): RichContentNode => ({
  type: 'paragraph',
  attrs: {
    manuscriptEntryId: FIRST_AUTOMATIC_ENTRY_ID - sectionId,
    manuscriptSeparatorPageBreak: true,
  },
})

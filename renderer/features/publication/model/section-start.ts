import type { ManuscriptSection } from '@shared/manuscript/records'
import type { ManuscriptExportModel } from './export-model'
import type { ManuscriptPart } from './merged-document'
import type { PublicationEntry } from './publication-entries'

/** Whether a section that begins on a new page begins between two entries. */
export const startsSectionPage = (
  sections: readonly ManuscriptSection[],
  before: PublicationEntry,
  { sectionId }: PublicationEntry,
): boolean =>
  before.sectionId !== sectionId &&
  sections.some(({ id, startRule }) => id === sectionId && startRule !== 'continuous')

type PartOnPage = {
  readonly part: ManuscriptPart
  /** Whether the page has to be broken before it. */
  readonly needsBreak: boolean
}

/** The parts that are shown, for formats that begin a section's page by a break. */
export function breakSectionPages({
  parts,
  sections,
}: Pick<ManuscriptExportModel, 'parts' | 'sections'>): PartOnPage[] {
  const shown = parts.filter(({ nodes }) => nodes.length > 0)
  return shown.map((part, index) => {
    const before = shown[index - 1]?.entry
    const isBroken = before?.type === 'separator' && before.pageBreak
    const needsBreak =
      before !== undefined && !isBroken && startsSectionPage(sections, before, part.entry)
    return { part, needsBreak }
  })
}

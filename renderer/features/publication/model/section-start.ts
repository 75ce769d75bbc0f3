import type { ManuscriptSection } from '@shared/manuscript/records'
import type { PublicationEntry } from './publication-entries'

/** Whether a section that begins on a new page begins between two entries. */
export const startsSectionPage = (
  sections: readonly ManuscriptSection[],
  before: PublicationEntry,
  { sectionId }: PublicationEntry,
): boolean =>
  before.sectionId !== sectionId &&
  sections.some(({ id, startRule }) => id === sectionId && startRule !== 'continuous')

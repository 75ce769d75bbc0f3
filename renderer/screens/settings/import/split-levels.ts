import type { ImportedFile } from '@pages/editor/import/import-document'

/** The levels of the headings in the text, highest first. */
const headingLevels = ({ description }: ImportedFile): number[] =>
  (description.content ?? [])
    .filter(({ type }) => type === 'heading')
    .map(({ attrs }) => Number(attrs?.level))
    .sort((a, b) => a - b)

export const availableSplitLevels = (draft: ImportedFile) => [...new Set(headingLevels(draft))]

/**
 * The highest level that occurs more than once: a book's chapters, not its title. With those above it in
 * the text: the title of a part would else end the chapter before.
 */
export function suggestedSplitLevels(draft: ImportedFile): number[] {
  const chapters = headingLevels(draft).find((level, at, levels) => level === levels[at + 1]) ?? 0
  return availableSplitLevels(draft).filter(level => level <= chapters)
}

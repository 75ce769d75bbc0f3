import type { ImportedDocument } from '@pages/editor/import/import-document'

/** The levels of the document's headings, highest first; with the heading that gave it its name. */
function headingLevels({ description, titleHeadingLevel }: ImportedDocument): number[] {
  const headings = (description.content ?? []).filter(({ type }) => type === 'heading')
  return [titleHeadingLevel, ...headings.map(({ attrs }) => attrs?.level)]
    .filter(level => typeof level === 'number')
    .sort((a, b) => a - b)
}

export const availableSplitLevels = (draft: ImportedDocument) => [...new Set(headingLevels(draft))]

/**
 * The highest level that occurs more than once: a book's chapters, not its title. With those above it in
 * the text: the title of a part would else end the chapter before.
 */
export function suggestedSplitLevels(draft: ImportedDocument): number[] {
  const chapters = headingLevels(draft).find((level, at, levels) => level === levels[at + 1]) ?? 0
  const { titleHeadingLevel, ...text } = draft
  return availableSplitLevels(text).filter(level => level <= chapters)
}

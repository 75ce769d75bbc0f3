import type { ImportedFile } from '@pages/editor/import/import-document'

/** The level of each heading in the text, and 0 for all else. */
const levelsOf = ({ description: { content = [] } }: ImportedFile) =>
  content
    .filter(({ type, content }) => type !== 'paragraph' || content)
    .map(({ type, attrs }) => (type === 'heading' ? Number(attrs?.level) : 0))

export const availableSplitLevels = (draft: ImportedFile) =>
  [...new Set(levelsOf(draft))].filter(level => level > 0).sort((a, b) => a - b)

/**
 * The highest level with several headings that have text of their own: chapters, and not the parts above them. With
 * the levels above it: the title of a part would else end the chapter before.
 */
export function suggestedSplitLevels(draft: ImportedFile): number[] {
  const available = availableSplitLevels(draft)
  const chapters = levelsOf(draft).filter((level, at, levels) => (levels[at + 1] ?? 0) <= level)
  const level = available.findIndex(each => chapters.indexOf(each) < chapters.lastIndexOf(each))
  return available.slice(0, level + 1)
}

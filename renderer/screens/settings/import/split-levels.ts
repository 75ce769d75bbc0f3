import { type ImportedFile, isDay } from '@pages/editor/import/import-document'

/** The level of each heading in the text, and 0 for all else. */
const levelsOf = ({ description: { content = [] } }: ImportedFile) =>
  content
    .filter(({ type, content }) => type !== 'paragraph' || content)
    .map(({ type, attrs }) => (type === 'heading' ? Number(attrs?.level) : 0))

export const availableSplitLevels = (draft: ImportedFile) =>
  [...new Set(levelsOf(draft))].filter(level => level > 0).sort((a, b) => a - b)

/**
 * The highest level with several headings that are no parts: a part stands right above chapters, of which there are more.
 * With the levels above it, or the title of a part would end the chapter before. The parts of a day would lose its date.
 */
export function suggestedSplitLevels(draft: ImportedFile): number[] {
  if (isDay(draft.name)) return []
  const available = availableSplitLevels(draft)
  const levels = levelsOf(draft)
  const counts = new Map<number, number>()
  for (const level of levels) counts.set(level, (counts.get(level) ?? 0) + 1)
  const parts = levels.filter((level, at) => {
    const below = levels[at + 1] ?? 0
    return below > level && counts.get(below)! > counts.get(level)!
  })
  const level = available.findIndex(each => counts.get(each)! > 1 && !parts.includes(each))
  return available.slice(0, level + 1)
}

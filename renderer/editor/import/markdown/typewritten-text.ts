const INDENT = /^(?:\t| {3})\s*(?=[^\s<])/

/** Longer lines are paragraphs of prose: code and verse are broken before. */
const LONGEST_VERSE = 100

/** An item of a list, or a fence of code. */
const STRUCTURE = /^ {0,3}(?:(?:[-*+]|\d+[.)]) |```|~~~)/
/** Broken on purpose, as in verse. At the end of a paragraph it breaks nothing. */
export const BROKEN_LINE = /\S(?: {2,}|\\)$/

/** A typewritten book may have a few such lines too, such as a date or a slip. */
const LARGEST_SHARE = 0.1

/**
 * In a text as from a typewriter, each paragraph begins with an indent, which Markdown takes for code. There, an
 * indent becomes the empty line that Markdown has between paragraphs.
 */
export function partIndentedParagraphs(source: string): string {
  const lines = source.split('\n')
  const isFlush = (line = '') => line.trim() !== '' && !INDENT.test(line)
  const beginsProse = (line: string, at: number) =>
    INDENT.test(line) && (line.length > LONGEST_VERSE || isFlush(lines[at + 1]))
  const proseCount = lines.filter(beginsProse).length
  const lineCount = lines.filter(line => line.trim()).length
  const isStructure = (line: string, at: number) =>
    STRUCTURE.test(line) || (BROKEN_LINE.test(line) && Boolean(lines[at + 1]?.trim()))
  const structureCount = lines.filter(isStructure).length
  const isTypewritten =
    proseCount > lineCount * LARGEST_SHARE && structureCount <= proseCount * LARGEST_SHARE
  return isTypewritten ? lines.map(line => line.replace(INDENT, '\n')).join('\n') : source
}

import { isLong } from '../long-line'

/** Code between fences. Tildes without a language part scenes, and so does "~~~ A week later ~~~". */
export const FENCED_CODE =
  /^([ >]*)(`{3,}|~{3,}(?=[ \t]*(?:\{.*|[^\s~{]+)\n.*\S)).*\n(?:.*\n)*?\1? *\2[`~]*[ \t]*(?=\n|$)/
const CODE_OR_LINE = new RegExp(`${FENCED_CODE.source}|^.*$`, 'gm')

/** The lines of a text. Code between fences is one of them: its own lines mean what they are. */
export const linesOf = (source: string): readonly string[] => source.match(CODE_OR_LINE) ?? []

const INDENT = /^(?:\t| {3})\s*(?=[^\s<])/

const LIST_ITEM = /^ {0,3}(?:[-*+]|\d+[.)]) /
/** An explicit line break, as in verse. At the end of a paragraph it has no effect. */
export const BROKEN_LINE = /\S(?: {2,}|\\)$/

const isIndentedProse = (line: string) => INDENT.test(line) && isLong(line)

/** The share of lines that may be of another kind. */
const LARGEST_SHARE = 0.1

const isFlush = (line = '') => /\p{L}/u.test(line) && !INDENT.test(line)

/**
 * In typewritten text each paragraph begins with an indent, which Markdown reads as code. Replaces the indents by the
 * empty lines that Markdown has between paragraphs.
 */
export function partIndentedParagraphs(source: string): string | undefined {
  const lines = linesOf(source)
  const beginsProse = (line: string, at: number) =>
    isIndentedProse(line) || (INDENT.test(line) && isFlush(lines[at + 1]))
  const proseCount = lines.filter(beginsProse).length
  const indentCount = lines.filter(line => INDENT.test(line)).length
  const isStructure = (line: string, at: number) =>
    LIST_ITEM.test(line) || (BROKEN_LINE.test(line) && Boolean(lines[at + 1]?.trim()))
  const structureCount = lines.filter(isStructure).length
  const isTypewritten =
    proseCount > indentCount * LARGEST_SHARE && structureCount <= proseCount * LARGEST_SHARE
  return isTypewritten
    ? lines.map((line, at) => line.replace(INDENT, at ? '\n' : '')).join('\n')
    : undefined
}

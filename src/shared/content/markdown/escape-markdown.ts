/**
 * Prose is left as readable as it can be: a sign gets its backslash only where Markdown would take it
 * for markup.
 */
export function escapeMarkdown(text: string): string {
  return text
    .replace(/\\(?=[!-/:-@[-`{-~]|\s*$)/g, '\\\\')
    .replace(/[*`~]|\](?=[([:])|<(?=[a-z/!?])|&(?=#?\w+;)/gi, '\\$&')
    .replace(/\+{2,}|={2,}/g, signs => signs.replace(/./g, '\\$&'))
    .replace(/(?<![\p{L}\p{N}])_|_(?![\p{L}\p{N}])/gu, '\\_')
}

/** With its pairs of parentheses; what else of punctuation stands at its end belongs to the sentence. */
const ADDRESS =
  /(\b(?:https?:\/\/|www\.)(?:\([^\s()<>]*\)|[^\s()<>])*(?:\([^\s()<>]*\)|[^\s()<>.,;:!?…'"’”»]))/

/** Readers make links of addresses by themselves, with the backslashes that stand in them. */
export function escapeMarkdownWithAddresses(text: string): string {
  const escapePart = (part: string, at: number) => {
    const escaped = escapeMarkdown(part)
    if (at % 2 === 0 || escaped === part) return escaped
    return part.startsWith('www.') ? `[${escaped}](http://${part})` : `<${part}>`
  }
  return text.split(ADDRESS).map(escapePart).join('')
}

/**
 * For the start of a paragraph or of a line in it, where a dash begins a list, and "1." and "[x]" do too. Behind
 * "[^1", some programs take the line for a footnote, and drop it. Spaces there would make it code; fixed ones, which
 * indent a line of verse, and those of other scripts do not.
 */
export function escapeLineStart(line: string): string {
  return line
    .replace(/^[ \t]+/, '')
    .replace(/^(?:#{1,6}(?=\s|$)|>|[+-](?=\s|$)|=+\s*$|-[-\s]*$)/, '\\$&')
    .replace(/^(\d{1,9})([.)])(?=\s|$)/, '$1\\$2')
    .replace(/^\[(?=\^|[ x]\](\s|$))/i, '\\[')
}

/** What stands in the brackets of a link or picture, with the signs of other markup escaped. */
export const escapeBrackets = (markdown: string) => markdown.replace(/(?<!\\)[[\]]/g, '\\$&')

/** What stands in the parentheses of a link or picture: its address, and a title where it has one. */
export function markdownTarget(href: string, title: unknown): string {
  const address = /[\s()<>]/.test(href) ? `<${href.replace(/[\n<>]/g, encodeURIComponent)}>` : href
  const note = typeof title === 'string' && title ? ` "${title.replace(/["\\]/g, '\\$&')}"` : ''
  return address + note
}

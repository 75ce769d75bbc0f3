import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentAttributes } from '@shared/content/rich-content'
import type { Node } from '@tiptap/pm/model'

export const SNIPPET_MAX_CHARACTERS = 1000
export const SNIPPET_MAX_LINES = 40

export type SnippetStyle = Readonly<
  Partial<Record<'bold' | 'italic' | 'underline' | 'strike', boolean>>
>
export type SnippetRun = { readonly text: string; readonly style: SnippetStyle }
export type SnippetParagraph = readonly SnippetRun[]

/** What was selected, and the language of the text around it: a sentence alone may not tell. */
export type SnippetPassage = {
  readonly paragraphs: readonly SnippetParagraph[]
  readonly language: string
}

export const limitSnippetText = (text: string) =>
  text
    .split(/\r\n?|\n/, SNIPPET_MAX_LINES)
    .join('\n')
    .slice(0, SNIPPET_MAX_CHARACTERS)
    // half of a character that the limit has cut in two
    .replace(/[\ud800-\udbff]$/, '')

const textOf = (runs: SnippetParagraph) =>
  runs
    .map(({ text }) => text)
    .join('')
    .trim()

/** The selected words with their styles: a paragraph for each text block that has any. */
export function extractSnippetRichText(
  doc: Node,
  from: number,
  to: number,
  labelOf: (mention: RichContentAttributes) => string = getEntityMentionLabel,
): SnippetParagraph[] {
  const paragraphs: SnippetRun[][] = []
  doc.nodesBetween(from, to, (node, position) => {
    if (node.isTextblock) paragraphs.push([])
    if (!node.isInline) return
    const style = Object.fromEntries(node.marks.map(({ type }) => [type.name, true]))
    const label = node.type.name === 'entityMention' ? labelOf(node.attrs) : '\n'
    const text = node.text?.slice(Math.max(0, from - position), to - position) ?? label
    paragraphs.at(-1)?.push({ text, style })
  })
  return paragraphs.filter(runs => textOf(runs) !== '')
}

export const snippetPlainText = (paragraphs: readonly SnippetParagraph[]) =>
  paragraphs.map(textOf).join('\n\n')

/** Text that was edited or cut has lost its styles, and is set in bold. */
export const plainParagraphs = (text: string): SnippetParagraph[] =>
  text.split('\n').map(line => [{ text: line, style: { bold: true } }])

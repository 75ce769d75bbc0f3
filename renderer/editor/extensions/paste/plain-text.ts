import { withoutIndents } from '@pages/editor/import/markdown/typewritten-text'
import { Fragment, Slice } from '@tiptap/pm/model'
import type { EditorProps } from '@tiptap/pm/view'

/** Word processors break lines and pages with characters that no line of the editor shows. */
export const readLineEnds = (text: string) => text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n')

/** Keeps empty lines, which separate scenes and stanzas. ProseMirror's default drops them. */
export const readPlainText: NonNullable<EditorProps['clipboardTextParser']> = (
  text,
  $context,
  _isPlain,
  { state: { schema } },
) => {
  const marks = $context.marks()
  const paragraphs = withoutIndents(linesOf(text)).map(words =>
    schema.nodes.paragraph!.create(null, words ? schema.text(words, marks) : null),
  )
  return Slice.maxOpen(Fragment.from(paragraphs))
}

/** If there are empty lines between most paragraphs, a single one only separates paragraphs. */
function linesOf(text: string): string[] {
  // text is at even indexes, and the line breaks between at odd ones
  const parts = text.replace(/\n[ \t]+(?=\n)/g, '\n').split(/(\n+)/)
  const gaps = parts.filter((_, at) => at % 2)
  const isSpaced = gaps.filter(gap => gap.length > 1).length > gaps.length / 2
  return parts.flatMap((part, at) => {
    if (at % 2 === 0) return [part]
    const emptyLines = part.length - 1
    return Array<string>(isSpaced ? Math.floor(emptyLines / 2) : emptyLines).fill('')
  })
}

import { withoutSpacing } from '@pages/editor/import/blank-lines'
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
  const paragraphs = withoutIndents(text.split('\n')).map(words =>
    schema.nodes.paragraph!.create(null, words.trim() ? schema.text(words, marks) : null),
  )
  return Slice.maxOpen(withoutSpacing(Fragment.from(paragraphs)))
}

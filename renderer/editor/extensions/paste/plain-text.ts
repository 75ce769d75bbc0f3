import { withoutSpacing } from '@pages/editor/import/blank-lines'
import { joinLines } from '@pages/editor/import/plain-text/line-ends'
import { Fragment, Slice } from '@tiptap/pm/model'
import type { EditorProps } from '@tiptap/pm/view'

/** Keeps empty lines, which separate scenes and stanzas. ProseMirror's default drops them. */
export const readPlainText: NonNullable<EditorProps['clipboardTextParser']> = (
  text,
  $context,
  _isPlain,
  { state: { schema } },
) => {
  const marks = $context.marks()
  const paragraphs = joinLines(text)
    .split('\n')
    .map(words =>
      schema.nodes.paragraph!.create(null, words.trim() ? schema.text(words, marks) : null),
    )
  return Slice.maxOpen(withoutSpacing(Fragment.from(paragraphs)))
}

import { Extension } from '@tiptap/core'
import { Fragment, Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'

/** Reads plain text. ProseMirror itself would drop its empty lines, which part scenes and stanzas. */
export const PastedText = Extension.create({
  name: 'pastedText',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        // word processors break lines and pages with others, which no line of the editor shows
        transformPastedText: text => text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n'),
        clipboardTextParser(text, $context, _, { state: { schema } }) {
          const marks = $context.marks()
          const paragraphs = linesOf(text).map(words =>
            schema.nodes.paragraph!.create(null, words ? schema.text(words, marks) : null),
          )
          return Slice.maxOpen(Fragment.from(paragraphs))
        },
      },
    }),
  ],
})

/** Where empty lines stand between most paragraphs, one alone means nothing. */
function linesOf(text: string): string[] {
  // the words are at even places, the line ends between them at odd ones
  const parts = text.replace(/\n[ \t]+(?=\n)/g, '\n').split(/(\n+)/)
  const gaps = parts.filter((_, at) => at % 2)
  const isSpaced = gaps.filter(gap => gap.length > 1).length > gaps.length / 2
  return parts.flatMap((part, at) => {
    if (at % 2 === 0) return [part]
    const emptyLines = part.length - 1
    return Array<string>(isSpaced ? Math.floor(emptyLines / 2) : emptyLines).fill('')
  })
}

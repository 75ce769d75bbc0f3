import { withoutSpacing } from '@pages/editor/import/blank-lines'
import { withDashLists } from '@pages/editor/import/plain-text/dash-lists'
import { joinLines } from '@pages/editor/import/plain-text/line-ends'
import { Fragment, Slice } from '@tiptap/pm/model'
import type { EditorProps } from '@tiptap/pm/view'

/**
 * Keeps empty lines, which separate scenes and stanzas. ProseMirror's default drops them. Whole lines behind "- " are a
 * list, but in a story.
 */
export const readPlainText =
  (isStory: boolean): NonNullable<EditorProps['clipboardTextParser']> =>
  (text, $context, _isPlain, { state: { schema, selection } }) => {
    const marks = $context.marks()
    const paragraphs = joinLines(text)
      .split('\n')
      .map(words =>
        schema.nodes.paragraph!.create(null, words.trim() ? schema.text(words, marks) : null),
      )
    const blocks = withoutSpacing(Fragment.from(paragraphs))
    const { $to } = selection
    // blocks go below a title or a summary
    const isBelow = $context.sameParent($to) && $to.parent.type.isInGroup('unsplittable')
    const joinsWords =
      !isBelow && ($context.parentOffset > 0 || $to.parentOffset < $to.parent.content.size)
    const isProse = isStory || joinsWords || blocks.childCount === 1
    return Slice.maxOpen(isProse ? blocks : Fragment.from(withDashLists(blocks.content)))
  }

/*
 * Shows the text of a note as static DOM and puts the live editor in its place when someone turns
 * to it. Hovering, dragging over it or focusing it sets `wokenBy`, and from then on `NoteText`
 * renders `NoteEditor`; nothing sets it back to `null`, so the editor stays until the component is
 * unmounted. `StaticText` draws from the shared schema and with the editor's mention drawing.
 */
import { drawMention } from '@pages/editor/nodes/mention-view'
import { createMentionDisplaySubscriber } from '@pages/foundation/data/mentions/entity-display'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { useQueryClient } from '@tanstack/react-query'
import { DOMSerializer, type Node } from '@tiptap/pm/model'
import type { NodeView } from '@tiptap/pm/view'
import { useAtomValue } from 'jotai'
import { useLayoutEffect, useRef, useState } from 'react'
import { isEmptyNote } from './note-document'
import { type AutoFocus, NoteEditor } from './note-editor'

type NoteTextProps = AutoFocus & { readonly noteId: number; readonly content: RichContentNode }

/** Static until it is hovered or focused: a board of notes would be slow with an editor for each. */
export function NoteText({ autoFocus, onAutoFocused, ...note }: NoteTextProps) {
  const { t } = useTranslation()
  // Both values bring the editor, but only `'focus'` also asks for the caret.
  const [wokenBy, setWokenBy] = useState<'pointer' | 'focus' | null>(null)
  // Ends as `'pointer'`, so the editor stays when the parent clears `autoFocus`, and a text woken
  // by focus doesn't ask for the caret a second time.
  const focused = () => {
    setWokenBy('pointer')
    onAutoFocused?.()
  }
  if (wokenBy || autoFocus) {
    return (
      <div className="note-editor-wrapper">
        <NoteEditor
          {...note}
          autoFocus={autoFocus || wokenBy === 'focus'}
          onAutoFocused={focused}
        />
      </div>
    )
  }
  // A pointer that moves with a button down doesn't wake the text, since replacing the element in
  // the middle of a press could disturb a drag or a selection. A drag that enters it does, so the
  // editor is there for the drop.
  return (
    // biome-ignore lint/a11y/useSemanticElements: it becomes the editor when it gets the focus
    <div
      role="textbox"
      tabIndex={0}
      aria-label={t('editor.placeholders.note')}
      className="note-editor-wrapper"
      onPointerMove={({ buttons }) => buttons === 0 && setWokenBy('pointer')}
      onDragEnter={() => setWokenBy('pointer')}
      onFocus={() => setWokenBy('focus')}
    >
      {isEmptyNote(note.content) ? (
        <p className="text-muted-foreground">{t('editor.placeholders.note')}</p>
      ) : (
        <StaticText content={note.content} />
      )}
    </div>
  )
}

/**
 * React renders only the empty `div`; the effect fills it by hand, so no React children may be
 * added to it.
 */
function StaticText({ content }: { readonly content: RichContentNode }) {
  const element = useRef<HTMLDivElement>(null)
  const client = useQueryClient()
  const projectId = useAtomValue(currentProjectIdAtom)
  // A layout effect runs before the browser paints, so the card isn't seen empty first.
  useLayoutEffect(() => {
    // Mentions are drawn as in the editor: the stored label may be a former name.
    const subscribe = createMentionDisplaySubscriber(client, () => projectId)
    // Collected for the cleanup, which destroys these views before a change of content, client or
    // project draws the text anew, and on unmounting.
    const mentions: NodeView[] = []
    const entityMention = ({ attrs }: Node) => {
      const mention = drawMention(attrs, subscribe)
      mentions.push(mention)
      return mention.dom
    }
    // The schema's own rules draw all nodes and marks except `entityMention`.
    const { nodes, marks } = DOMSerializer.fromSchema(richContentSchema)
    const serializer = new DOMSerializer({ ...nodes, entityMention }, marks)
    // Takes the blocks inside the document node, so they become direct children of the `div`.
    // `nodeFromJSON` throws on a node type that the schema lacks, so `content` must have been
    // checked before, as `toNoteDocument` does.
    const blocks = richContentSchema.nodeFromJSON(content).content
    element.current?.replaceChildren(serializer.serializeFragment(blocks))
    return () => {
      for (const mention of mentions) mention.destroy?.()
    }
  }, [content, client, projectId])
  return <div ref={element} className="tiptap note-text note-text-static" />
}

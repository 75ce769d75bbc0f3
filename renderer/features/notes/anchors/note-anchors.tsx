import { ADD_NOTE_EVENT } from '@pages/editor/toolbar/create-menu'
import {
  useCreateAnchoredNote,
  useDeleteNoteEditorAnchor,
  useDiscardNote,
  useNoteEditorAnchors,
} from '@pages/foundation/data/notes/note-anchors'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveRevision } from '@pages/foundation/saves/save-registry'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useId } from 'react'
import { anchorSelection, removeAnchorMarks, selectorOf } from './anchor-marks'
import { NoteAnchorPreview } from './note-anchor-preview'
import { useAnchorPreview } from './use-anchor-preview'

type NoteAnchorsProps = {
  readonly editor: Editor
  readonly projectId: number
  readonly owner: DocumentOwner
  /** On a branch other than the primary one, anchors are neither made nor deleted. */
  readonly isLocked: boolean
  readonly onOpenNoteInSidebar?: (noteId: number) => void
}

const NO_ANCHORS: readonly NoteEditorAnchor[] = []

/** The notes pinned to the passages of one document. Key it by the document. */
export function NoteAnchors({ editor, projectId, owner, isLocked, ...on }: NoteAnchorsProps) {
  const { data: anchors = NO_ANCHORS } = useNoteEditorAnchors(projectId, owner)
  const { preview, show, stay, leave } = useAnchorPreview(editor, anchors)
  const { mutateAsync: createNote } = useCreateAnchoredNote(projectId, owner)
  const deletion = useDeleteNoteEditorAnchor()

  const addNote = useEffectEvent(async () => {
    // what is typed next belongs to the note, and must not replace the selected words
    editor.view.dom.blur()
    const isAdded = await attempt(async () => {
      const { id } = await typeMeanwhile(() => anchorSelection(editor, createNote))
      show({ anchorId: id, mode: 'new' })
    })
    if (!isAdded) editor.view.focus()
  })
  useEffect(() => {
    const text = editor.view.dom
    const listener = () => void addNote()
    text.addEventListener(ADD_NOTE_EVENT, listener)
    return () => text.removeEventListener(ADD_NOTE_EVENT, listener)
  }, [editor])

  const anchor = anchors.find(({ id }) => id === preview?.anchorId)
  useDiscardIfUnwritten(editor, projectId, preview?.mode === 'new' ? anchor : undefined)
  return (
    <>
      <AnchorHighlights editor={editor} anchors={anchors} />
      {preview && anchor && (
        <NoteAnchorPreview
          key={anchor.id}
          editor={editor}
          anchor={anchor}
          preview={preview}
          isDeleting={deletion.isPending}
          onModeChange={mode => show({ ...preview, mode })}
          onDelete={isLocked ? undefined : () => attempt(() => deletion.mutateAsync(anchor))}
          onOpenNoteInSidebar={on.onOpenNoteInSidebar}
          onPointerEnter={stay}
          onPointerLeave={leave}
          onClose={() => show(null)}
        />
      )}
    </>
  )
}

/** The writer may go on in the card of the note, which the inspector shows beside the preview. */
const isCardInUse = (noteId: number) =>
  document.querySelector(`[data-note-card="${noteId}"]:is(:hover, :focus-within)`) !== null

/** A new note in which nothing was ever typed is taken back when its preview or the page closes. */
function useDiscardIfUnwritten(
  editor: Editor,
  projectId: number,
  { id, note_id }: Partial<Pick<NoteEditorAnchor, 'id' | 'note_id'>> = {},
): void {
  const { mutate: discard } = useDiscardNote(projectId)
  useEffect(() => {
    if (!id || !note_id) return
    return () => {
      const isWritten = getEditorSaveRevision(noteSaveKey(note_id)) > 0
      if (isWritten || isCardInUse(note_id)) return
      discard(note_id)
      removeAnchorMarks(editor, { id, note_id })
    }
  }, [editor, id, note_id, discard])
}

/**
 * Highlights only marks whose anchor exists. Those of a deleted note or connection stay in the text: if it comes
 * back, so does its place.
 */
function AnchorHighlights({
  editor,
  anchors,
}: Pick<NoteAnchorsProps, 'editor'> & { readonly anchors: readonly NoteEditorAnchor[] }) {
  const scope = useId()
  useEffect(() => editor.view.dom.setAttribute('data-anchors', scope), [editor, scope])
  if (anchors.length === 0) return null
  const marks = `[data-anchors="${scope}"] span:is(${anchors.map(selectorOf).join(', ')})`
  return <style>{`${marks} { background: var(--note-wash); cursor: pointer; }`}</style>
}

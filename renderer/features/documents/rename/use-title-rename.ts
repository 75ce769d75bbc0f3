/*
 * Makes a mounted editor reachable for renames of its document. The registered callback writes the
 * new title into the text, stores the whole text through the autosave, and puts the former title
 * back if that fails. Both callbacks are effect events, so they see the latest options without a
 * new registration.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { getTitleFromDocument } from '@shared/content/title'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { DocumentAutosave } from '../saves/document-autosave'
import { openEntityEditorRegistry } from './open-entity-editors'
import { setEntityHeadingTitle } from './set-entity-heading-title'

type Options = {
  readonly owner: DocumentOwner
  readonly isReadOnly: boolean
  readonly isNonPrimaryBranch: boolean
  readonly isActive: boolean
  readonly handle: RefObject<EditorHandle | null>
  readonly autosave: Pick<DocumentAutosave, 'saveDescription'>
}

/** Registers this editor for renames of its document, whose title is part of the text. */
export function useTitleRename(options: Options): void {
  const { owner, isReadOnly, isNonPrimaryBranch, isActive, handle, autosave } = options
  const { type, id } = owner

  const renameAndPersist = useEffectEvent(async (title: string) => {
    if (isReadOnly) throw new Error(`Cannot rename a read-only ${type}`)
    const editor = handle.current?.getEditor()
    if (!editor) throw new Error(`The ${type} editor is not ready`)
    // Has to be read before the heading is overwritten, or there would be nothing to go back to.
    const previous = getTitleFromDocument(editor.getJSON(), '')
    setEntityHeadingTitle(editor, title)
    const document = editor.state.doc.toJSON()
    try {
      return await autosave.saveDescription(document)
    } catch (error) {
      // Reverts the title alone: the writer may have typed meanwhile.
      if (!editor.isDestroyed) setEntityHeadingTitle(editor, previous)
      // Passed on so that whoever asked for the rename learns that the name was not stored.
      throw error
    }
  })
  const isInUse = useEffectEvent(() => isActive)

  // Depends on type and id instead of the owner object, so an equal owner in a new object does not
  // register again.
  useEffect(() => {
    if (isNonPrimaryBranch) return
    return openEntityEditorRegistry.add({ type, id }, { isActive: isInUse, renameAndPersist })
  }, [type, id, isNonPrimaryBranch])
}

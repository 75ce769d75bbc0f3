/*
 * Merges a recovery copy into the current text of a note and saves the result at once.
 * `EditorRecoveryNotice` calls `restore`, which ends in one of three ways: missing blocks are
 * appended and saved, a copy that is already present needs no save, and one that would only remove
 * or reorder blocks is declined with a warning.
 */
import { EditorRecoveryNotice } from '@pages/editor/recovery/editor-recovery-notice'
import { toast } from '@pages/foundation/kit/popups/toast'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { runEditorSave } from '@pages/foundation/saves/save-registry'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import { mergeRecoveryCopyIntoNote } from './note-document'
import { editNoteContent } from './note-saves'

type NoteRecoveryProps = { readonly noteId: number; readonly content: RichContentNode }

/** Offers the text of a note that an earlier launch could not store. */
export function NoteRecovery({ noteId, content }: NoteRecoveryProps) {
  const { t } = useTranslation()
  const client = useQueryClient()

  // Resolves to `false` only for a declined copy. If the save throws, the error goes on to the
  // notice and no success is announced.
  async function restore(copy: RichContentNode): Promise<boolean> {
    const merge = mergeRecoveryCopyIntoNote(content, copy)
    if (merge.kind === 'onlyRemovesOrReorders') {
      toast.warning(t('notes.recoveryOnlyRemovesOrReorders'))
      return false
    }
    if (merge.kind === 'append') {
      // Takes the same way as typing, but runs the save now and not after the pause, so the
      // success message comes after it.
      editNoteContent(client, noteId, () => merge.document)
      await runEditorSave(noteSaveKey(noteId))
    }
    toast.success(
      t(merge.kind === 'append' ? 'notes.recoveryRestored' : 'notes.recoveryAlreadyPresent'),
    )
    return true
  }
  return (
    <EditorRecoveryNotice
      entityType="note"
      entityId={noteId}
      saveKey={noteSaveKey(noteId)}
      storedContent={content}
      onRestore={restore}
      className="mt-2"
    />
  )
}

import { failedKeys } from '@pages/foundation/saves/save-entries'
import { editorSaveKey, parseEditorSaveKey } from '@pages/foundation/saves/save-keys'
import { clearUnsavedText } from '@pages/foundation/saves/save-registry'
import { waitForEditorSave, waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import type { DocumentOwner } from '@shared/documents/document-owner'

/** Lets the main process know the newest text before it copies or renames a document. */
export const whenDocumentStored = (projectId: number | null, { type, id }: DocumentOwner) =>
  waitForEditorSave(editorSaveKey(projectId, type, id))

/**
 * Deletes documents after their newest text was saved. Text that could not be saved even then is not
 * retried: its document is gone, and the main process has kept a copy.
 */
export async function withSavesSettled<Result>(
  remove: () => Promise<Result>,
  isRemoved: (owner: DocumentOwner) => boolean,
): Promise<Result> {
  await waitForEditorSaves()
  const result = await remove()
  for (const key of failedKeys()) {
    const owner = parseEditorSaveKey(key)
    if (owner && isRemoved(owner)) clearUnsavedText(key)
  }
  return result
}

/*
 * Serves the trash: lists deleted items, restores them and removes them for good, singly or in
 * bulk. A single removal reports its offer through `undoable`, while emptying awaits
 * `removeInSteps`, which sends the offer itself.
 */
import { releaseImageFiles } from '@main/api/image/release-image-files'
import { deleteNote } from '@main/api/note/change-notes'
import { whatWouldGo } from '@main/api/removal/removal'
import { emptyTrash, permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { getDeletedItems, TRASH_KINDS } from '@main/api/trash/list-deleted-items'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { checked, withSender } from '@main/ipc/handler-table'
import type { LinkSource } from '@shared/documents/link-source'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { removeInSteps, undoable } from './undoable'

const itemSchema = z.object({ entityType: z.enum(TRASH_KINDS), id: positiveIdSchema })

export const trashIpcHandlers = {
  getDeletedItems: checked([z.number('projectId must be provided')], getDeletedItems),
  restoreDeletedItem: checked([itemSchema], restoreDeletedItem),
  /** For a note that was never written. */
  discardNote: checked([positiveIdSchema], id => {
    deleteNote(id)
    return permanentlyDeleteItem({ entityType: 'note', id })
  }),
  /** For the question. */
  getPermanentDeletion: checked([itemSchema], item =>
    whatWouldGo(() => permanentlyDeleteItem(item)),
  ),
  permanentlyDeleteItem: checked([itemSchema], permanentlyDeleteItem, undoable),
  /** Returns the documents whose text was rewritten, and why some items are still there. */
  emptyTrash: withSender([z.array(itemSchema)], async (context, items) => {
    // `emptyTrash` is handed this array to fill while its steps run, so it is read only after the
    // await.
    const changedDocuments: LinkSource[] = []
    // A failure comes back as a value and isn't thrown, so the image files are released and the
    // rewritten documents reported even when some items remain.
    const failure = await removeInSteps(context, emptyTrash(items, changedDocuments))
    releaseImageFiles()
    return { changedDocuments, failure }
  }),
}

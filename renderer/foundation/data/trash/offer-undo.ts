/*
 * Turns a deletion that has just happened into a notice with an undo. The trash is read to find
 * the item and the segments that went with it, their number decides the wording, and the callback
 * handed to the notice restores them through restoreItems. A restore that fails gets a toast of
 * its own, because the undo runs after attempt has finished.
 */
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { QueryClient } from '@tanstack/react-query'
import { deletedWith } from './deleted-with'
import { showTrashOffer } from './trash-offer'
import { missingPlaceText, nameOfDeleted, restoreFailureText } from './trash-texts'
import { type DeletedItem, deletedItemsQuery, restoreItems } from './use-trash'

const TIME_TO_DECIDE_MS = 10_000

/** Says what has just moved to the trash, and how much went with it, and offers to bring it all back. */
export const offerUndo = (
  client: QueryClient,
  projectId: number,
  { type, id }: Pick<DeletedItem, 'type' | 'id'>,
) =>
  attempt(async () => {
    // A cached list younger than 30 seconds is handed back as it is unless it was invalidated, so
    // the deletion has to invalidate it before this runs, or the new item isn't found and no offer
    // appears.
    const trash = await client.fetchQuery(deletedItemsQuery(projectId))
    const item = trash.find(each => each.type === type && each.id === id)
    if (!item) return
    const along = deletedWith(item, trash)
    // a type brings its concepts back itself, and a tag its notes
    const toRestore = type === 'folder' ? [item, ...along] : [item]
    // The folder leads the list and restoreItems stops at the first failure, so no segment is
    // tried once its folder could not come back.
    const undo = () =>
      restoreItems(client, projectId, toRestore).then(
        ([missing]) => missing && toast.warning(missingPlaceText(missing)),
        error => toast.error(restoreFailureText(error)),
      )
    showTrashOffer(movedText(item, along.length), {
      durationMs: TIME_TO_DECIDE_MS,
      undo: () => void undo(),
    })
  })

/**
 * Zero is settled first, so a folder without segments gets the plain sentence.
 */
function movedText(item: DeletedItem, count: number): string {
  const name = nameOfDeleted(item.type, item)
  if (count === 0) return translate('deleted.toast.moved', { name })
  if (item.type === 'folder') return translate('deleted.toast.movedWithSegments', { name, count })
  if (item.type === 'label') return translate('deleted.toast.movedWithNotes', { name, count })
  return translate('deleted.toast.movedWithConcepts', { name, count })
}

import { toast } from '@pages/foundation/kit/popups/toast'

const shown = new Set<string>()

/** What they offer to restore may no longer be in the trash after an action there. */
export function withdrawTrashOffers(): void {
  for (const notice of shown) toast.dismiss(notice)
  shown.clear()
}

/** Says what became of something and offers to restore it. Whoever deletes two things can undo both. */
export function showTrashOffer(...message: Parameters<typeof toast.success>): void {
  shown.add(toast.success(...message))
}

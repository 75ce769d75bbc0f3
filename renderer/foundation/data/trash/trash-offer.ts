import { toast } from '@pages/foundation/kit/popups/toast'

let shown: string | null = null

/** What it offers to restore may no longer be in the trash after another action. */
export function withdrawTrashOffer(): void {
  if (shown) toast.dismiss(shown)
  shown = null
}

/** Says what became of something and offers to restore more. There is one such offer at a time. */
export function showTrashOffer(...message: Parameters<typeof toast.success>): void {
  withdrawTrashOffer()
  shown = toast.success(...message)
}

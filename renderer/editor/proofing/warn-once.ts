import { toast } from '@pages/foundation/kit/popups/toast'

const told = new Set<string>()

/** Shows a warning only once: a failed checker fails again after each pause. */
export function warnOnce(message: string): void {
  if (told.has(message)) return
  told.add(message)
  toast.warning(message)
}

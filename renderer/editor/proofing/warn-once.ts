import { toast } from '@pages/foundation/kit/popups/toast'

const told = new Set<string>()

/** A checker that has failed will fail after every pause; the writer hears of it once. */
export function warnOnce(message: string): void {
  if (told.has(message)) return
  told.add(message)
  toast.warning(message)
}

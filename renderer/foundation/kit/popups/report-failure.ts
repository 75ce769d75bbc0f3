import { messageOf } from '@shared/utils/message-of'
import { toast } from './toast'

/** Tells the writer why something was not done. */
export function reportFailure(error: unknown) {
  toast.error(messageOf(error))
}

/** Runs an action and resolves to whether it succeeded. A failure is shown to the writer. */
export async function attempt(act: () => Promise<unknown>, title?: string): Promise<boolean> {
  try {
    await act()
    return true
  } catch (error) {
    if (title) toast.error(title, { description: messageOf(error) })
    else reportFailure(error)
    return false
  }
}

import { toast } from '@pages/foundation/kit/popups/toast'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { storageFailureMessage } from '@shared/storage/storage-failures'

/** Returns a `catch` handler that logs the error and tells the writer. */
export const reportAs = (key: PlainTextKey) => (error: unknown) => {
  console.error(error)
  toast.error(translate(key), { description: storageFailureMessage(error) ?? undefined })
}

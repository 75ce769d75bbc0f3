import type { PlainTextKey } from '../texts/text-keys'
import { translate } from '../texts/translate'
import { hasFailedEditorSaves } from './save-registry'

/**
 * Says why an action did not begin that needs all text stored. Waiting does not help after a failed save:
 * a damaged database, which a backup shall replace, takes no text any more.
 */
export const unsavedTextMessage = (whileSaving: PlainTextKey = 'footer.sync.editorSavesPending') =>
  translate(hasFailedEditorSaves() ? 'footer.sync.editorSavesFailed' : whileSaving)

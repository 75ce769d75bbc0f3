import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSave, waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import type { Translate } from '@pages/foundation/texts/text-keys'

export type SaveBeforeOptions = {
  /** "all" waits for the typing in every open document, not only in this one. */
  readonly scope?: 'all'
  /** What the writer reads when the typing could not be stored. */
  readonly errorMessage?: string
}

/** Saves typed text before an editor shows another one. On failure, tells the writer and returns false. */
export async function saveBeforeBranchChange(
  t: Translate,
  saveKey: string,
  { scope, errorMessage }: SaveBeforeOptions = {},
): Promise<boolean> {
  const result = await (scope === 'all' ? waitForEditorSaves() : waitForEditorSave(saveKey))
  if (result === 'saved') return true
  toast.error(errorMessage ?? t('documentBranches.saveFirstFailed'))
  return false
}

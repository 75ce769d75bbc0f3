import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSave, waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import type { Translate } from '@pages/foundation/texts/text-keys'

export type SaveBeforeOptions = {
  /** "all" waits for the typing in every open document, not only in this one. */
  readonly scope?: 'all'
  /** What the writer reads when the typing could not be stored. */
  readonly errorMessage?: string
}

/** Stores what was typed before an editor shows another text. False after the writer was told that it failed. */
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

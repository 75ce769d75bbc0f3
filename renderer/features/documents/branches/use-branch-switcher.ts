import { useTranslation } from '@pages/foundation/texts/translate'
import type { SetOpenBranchId } from '@pages/workspace/branches/use-document-branch-selection'
import { type SaveBeforeOptions, saveBeforeBranchChange } from './save-before-branch-change'

type BranchToShow = { readonly id: number; readonly isPrimary: boolean }

/** Shows another branch in this pane, after saving what was typed. */
export function useBranchSwitcher(
  saveKey: string,
  shownBranchId: number | null | undefined,
  setOpenBranchId?: SetOpenBranchId,
) {
  const { t } = useTranslation()
  const save = (options?: SaveBeforeOptions) => saveBeforeBranchChange(t, saveKey, options)
  const switchBranch = async ({ id, isPrimary }: BranchToShow) => {
    if (id === shownBranchId || !(await save())) return
    setOpenBranchId?.(isPrimary ? null : id)
  }
  return { save, switchBranch }
}

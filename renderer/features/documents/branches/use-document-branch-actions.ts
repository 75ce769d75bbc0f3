import {
  type DocumentBranch,
  useCreateDocumentBranch,
  useDeleteDocumentBranch,
  useMakeDocumentBranchPrimary,
  useRenameDocumentBranch,
  useRestoreDocumentBranch,
} from '@pages/foundation/data/documents/document-branches'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { editorSaveKey, parseEditorSaveKey } from '@pages/foundation/saves/save-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SetOpenBranchId } from '@pages/workspace/branches/use-document-branch-selection'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { newNameNotice } from '../rename/new-name-notice'
import { saveBeforeBranchChange } from './save-before-branch-change'
import { useBranchSwitcher } from './use-branch-switcher'

type Options = {
  readonly owner: DocumentOwner
  readonly saveKey: string
  /** What is deleted, made primary, or forked from. */
  readonly target?: DocumentBranch
  readonly shownBranchId?: number | null
  readonly setOpenBranchId?: SetOpenBranchId
}

export type DocumentBranchActions = ReturnType<typeof useDocumentBranchActions>

/**
 * Everything a writer can do with the branches of a document. Each function resolves to whether it was
 * done, and shows the writer the reason if not.
 */
export function useDocumentBranchActions(options: Options) {
  const { owner, saveKey, target, shownBranchId, setOpenBranchId } = options
  const { t } = useTranslation()
  const { save, switchBranch } = useBranchSwitcher(saveKey, shownBranchId, setOpenBranchId)
  const creating = useCreateDocumentBranch(owner)
  const renaming = useRenameDocumentBranch(owner)
  const promoting = useMakeDocumentBranchPrimary(owner)
  const showPrimaryInsteadOf = (branchId: number) => {
    if (branchId === shownBranchId) setOpenBranchId?.(null)
  }
  const deleting = useDeleteDocumentBranch(owner, showPrimaryInsteadOf)
  const restoring = useRestoreDocumentBranch(owner)

  return {
    switchBranch,
    create: async (name: string) =>
      (await save()) &&
      attempt(async () => {
        const { branchId } = await creating.mutateAsync({ name, sourceBranchId: target?.id })
        setOpenBranchId?.(branchId)
        const news = setOpenBranchId ? 'created' : 'createdInSidebar'
        toast.success(t(`documentBranches.${news}`, { name }))
      }, t('documentBranches.createFailed')),
    rename: (branchId: number, name: string) =>
      attempt(() => renaming.mutateAsync({ branchId, name }), t('documentBranches.renameFailed')),
    makePrimary: async () =>
      target !== undefined &&
      (await save({ scope: 'all' })) &&
      attempt(async () => {
        const { former, name } = await promoting.mutateAsync(target.id)
        showPrimaryInsteadOf(target.id)
        const description = newNameNotice(former, name)
        toast.success(t('documentBranches.madePrimary', { name: target.name }), { description })
      }, t('documentBranches.makePrimaryFailed')),
    deleteBranch: async () =>
      target !== undefined &&
      (await saveBeforeBranchChange(t, saveKeyOf(saveKey, owner, target))) &&
      attempt(() => deleting.mutateAsync(target.id), t('documentBranches.deleteFailed')),
    restoreDeleted: (branchId: number) =>
      attempt(async () => {
        const { name } = await restoring.mutateAsync(branchId)
        toast.success(t('documentBranches.restored', { name }))
      }, t('documentBranches.restoreFailed')),
    prepareComparison: () =>
      save({ scope: 'all', errorMessage: t('documentBranches.merge.saveBeforeComparing') }),
  }
}

const saveKeyOf = (saveKey: string, { type, id }: DocumentOwner, branch: DocumentBranch) =>
  editorSaveKey(
    parseEditorSaveKey(saveKey)?.projectId ?? null,
    type,
    id,
    branch.isPrimary ? null : branch.id,
  )

import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import GitBranchPlusIcon from '@hugeicons/core-free-icons/GitBranchPlusIcon'
import GitMergeIcon from '@hugeicons/core-free-icons/GitMergeIcon'
import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { DropdownMenuItem, DropdownMenuSeparator } from '@pages/foundation/kit/menus/dropdown-menu'
import { RenameSubmenu } from '@pages/foundation/kit/menus/rename-submenu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { BRANCH_NAME_LENGTH, branchNameProblem } from './branch-name-problem'
import type { BranchDialog } from './document-branch-dialogs'

type DocumentBranchMenuItemsProps = {
  readonly branch: DocumentBranch
  readonly branches: readonly DocumentBranch[]
  readonly isReadonly?: boolean
  readonly includeCreate?: boolean
  readonly onRename: (branchId: number, name: string) => Promise<boolean>
  readonly onSelect: (dialog: BranchDialog) => void
}

/** What can be done with one branch, as entries of a menu. */
export function DocumentBranchMenuItems({
  branch,
  branches,
  isReadonly = false,
  includeCreate = false,
  onRename,
  onSelect,
}: DocumentBranchMenuItemsProps) {
  const { t } = useTranslation()
  return (
    <>
      {includeCreate && (
        <DropdownMenuItem onClick={() => onSelect('new')}>
          <LineIcon icon={GitBranchPlusIcon} />
          {t('documentBranches.new')}
        </DropdownMenuItem>
      )}
      <RenameSubmenu
        key={branch.id}
        label={t('documentBranches.rename')}
        placeholder={t('documentBranches.nameLabel')}
        currentName={branch.name}
        maxLength={BRANCH_NAME_LENGTH}
        checkName={name => branchNameProblem(t, name, branches, branch.id)}
        onRename={name => onRename(branch.id, name)}
      />
      {!branch.isPrimary && (
        <>
          <DropdownMenuItem
            disabled={isReadonly}
            title={isReadonly ? t('documentBranches.makePrimaryReadonly') : undefined}
            onClick={() => onSelect('makePrimary')}
          >
            <LineIcon icon={GitMergeIcon} />
            {t('documentBranches.makePrimary')}
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => onSelect('delete')}>
            <LineIcon icon={Delete02Icon} />
            {t('documentBranches.delete')}
          </DropdownMenuItem>
        </>
      )}
    </>
  )
}

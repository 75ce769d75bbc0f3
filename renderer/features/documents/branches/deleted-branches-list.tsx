import Undo03Icon from '@hugeicons/core-free-icons/Undo03Icon'
import {
  type DeletedDocumentBranch,
  useDeletedDocumentBranches,
} from '@pages/foundation/data/documents/document-branches'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { DocumentOwner } from '@shared/documents/document-owner'

type DeletedBranchesListProps = {
  readonly owner: DocumentOwner
  readonly onRestore: (branch: DeletedDocumentBranch) => void
}

export function DeletedBranchesList({ owner, onRestore }: DeletedBranchesListProps) {
  const { t } = useTranslation()
  const { data: branches = [] } = useDeletedDocumentBranches(owner)
  if (branches.length === 0) return null
  return (
    <>
      <DropdownMenuSeparator />
      <DropdownMenuSub>
        <DropdownMenuSubTrigger>
          <LineIcon icon={Undo03Icon} />
          {t('documentBranches.deletedBranches')}
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent
          aria-label={t('documentBranches.restoreDeleted')}
          className="max-h-80 w-64 overflow-y-auto"
        >
          {branches.map(branch => (
            <DropdownMenuItem
              key={branch.id}
              aria-label={t('documentBranches.restoreNamed', { name: branch.name })}
              onClick={() => onRestore(branch)}
            >
              <span className="truncate" title={branch.name}>
                {branch.name}
              </span>
              <span className="ms-auto flex-none text-xs text-muted-foreground">
                {t('common.count.words', { count: branch.wordCount ?? 0 })}
              </span>
            </DropdownMenuItem>
          ))}
        </DropdownMenuSubContent>
      </DropdownMenuSub>
    </>
  )
}

import GitCompareIcon from '@hugeicons/core-free-icons/GitCompareIcon'
import {
  type DocumentBranch,
  useDocumentBranches,
} from '@pages/foundation/data/documents/document-branches'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SetOpenBranchId } from '@pages/workspace/branches/use-document-branch-selection'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { memo, Suspense, useState } from 'react'
import type { RestoreContent } from '../saves/use-restore-document-content'
import { FORMER_PRIMARY_BRANCH_ICON, getDocumentBranchIcon } from './branch-icon'
import { DeletedBranchesList } from './deleted-branches-list'
import { type BranchDialog, DocumentBranchDialogs } from './document-branch-dialogs'
import { DocumentBranchMenuItems } from './document-branch-menu-items'
import { useBranchComparison } from './use-branch-comparison'
import { useDocumentBranchActions } from './use-document-branch-actions'
import { useMergeBranch } from './use-merge-branch'
import './branch-menu.css'

type DocumentBranchMenuProps = {
  readonly owner: DocumentOwner
  readonly saveKey: string
  readonly currentBranchId: number
  readonly isReadOnly: boolean
  /** The branches of a document in the trash can be read, but not changed. */
  readonly isDeleted: boolean
  readonly setOpenBranchId: SetOpenBranchId
  readonly appearance: EditorAppearanceValues
  readonly restoreContent: RestoreContent
}

const BranchMergeDialog = onDemand(
  () => import('@pages/features/history/merge/branch-merge-dialog'),
  module => module.BranchMergeDialog,
)

/** Shows which branch of a document is open, and opens others. */
export function DocumentBranchMenu({
  owner,
  saveKey,
  currentBranchId,
  isReadOnly,
  isDeleted,
  setOpenBranchId,
  appearance,
  restoreContent,
}: DocumentBranchMenuProps) {
  const { t } = useTranslation()
  const [dialog, setDialog] = useState<BranchDialog | null>(null)
  const { data: branches = [], refetch } = useDocumentBranches(owner)
  const current = branches.find(({ id }) => id === currentBranchId)
  const actions = useDocumentBranchActions({
    owner,
    saveKey,
    target: current,
    shownBranchId: currentBranchId,
    setOpenBranchId,
  })
  const comparison = useBranchComparison(owner, currentBranchId, actions)
  const merge = useMergeBranch(owner, restoreContent)
  /** The menu has the focus until it has faded out. What is typed by then goes to the text that is open afterwards. */
  const writeOnAfter = <Done,>(act: () => Promise<Done>) =>
    typeMeanwhile(act, { into: { path: entityPath(owner.type, owner.id) } })
  const prepareMenu = () => {
    void refetch()
    if (branches.length > 1) BranchMergeDialog.preload()
  }
  return (
    <>
      <DropdownMenu onOpenChange={isOpen => isOpen && prepareMenu()}>
        <BranchButton
          name={branches.length > 1 ? current?.name : undefined}
          isAlternate={current?.isPrimary === false}
          device={current?.importedFromDevice ?? null}
        />
        <DropdownMenuContent align="end" className="w-64">
          <DropdownMenuRadioGroup
            aria-label={t('documentBranches.list')}
            value={currentBranchId}
            onValueChange={id => {
              const branch = branches.find(each => each.id === id)
              if (branch) void writeOnAfter(() => actions.switchBranch(branch))
            }}
          >
            {branches.map(branch => (
              <BranchItem key={branch.id} branch={branch} />
            ))}
          </DropdownMenuRadioGroup>
          {current && (!isDeleted || branches.length > 1) && (
            <DropdownMenuGroup>
              <DropdownMenuSeparator />
              {branches.length > 1 && (
                <DropdownMenuItem onClick={comparison.open}>
                  <LineIcon icon={GitCompareIcon} />
                  {t(`documentBranches.merge.${isReadOnly ? 'openCompare' : 'open'}`)}
                </DropdownMenuItem>
              )}
              {!isDeleted && (
                <DocumentBranchMenuItems
                  branch={current}
                  branches={branches}
                  isReadonly={isReadOnly}
                  includeCreate
                  onRename={actions.rename}
                  onSelect={setDialog}
                />
              )}
            </DropdownMenuGroup>
          )}
          {!isDeleted && (
            <DeletedBranchesList
              owner={owner}
              onRestore={({ id }) => void writeOnAfter(() => actions.restoreDeleted(id))}
            />
          )}
        </DropdownMenuContent>
      </DropdownMenu>
      <DocumentBranchDialogs
        dialog={dialog}
        branch={current}
        branches={branches}
        actions={{ ...actions, create: name => writeOnAfter(() => actions.create(name)) }}
        onClose={() => setDialog(null)}
      />
      {comparison.isOpen && current && (
        <Suspense>
          <BranchMergeDialog
            appearance={appearance}
            owner={owner}
            targetBranch={current}
            branches={branches}
            initialSourceBranchId={comparison.sourceBranchId}
            onMerge={isReadOnly ? undefined : merge}
            onClose={comparison.close}
          />
        </Suspense>
      )}
    </>
  )
}

type BranchButtonProps = {
  /** None while the document has only this branch. */
  readonly name: string | undefined
  readonly isAlternate: boolean
  /** Where the branch was imported from. */
  readonly device: string | null
}

/** Memoized: it is the same for all documents that have one branch. */
const BranchButton = memo(function BranchButton({ name, isAlternate, device }: BranchButtonProps) {
  const { t } = useTranslation()
  const label = () => {
    if (!name) return t('documentBranches.open')
    if (!isAlternate) return t('documentBranches.openNamed', { name })
    return device
      ? t('documentBranches.importedOpen', { name, device })
      : t('documentBranches.alternateOpen', { name })
  }
  return (
    <DropdownMenuTrigger
      render={
        <Button
          variant="ghost"
          size={name ? 'sm' : 'iconSm'}
          tooltip={label()}
          tooltipPosition="bottom"
          aria-label={label()}
          className="branch-button"
          data-alternate={isAlternate || undefined}
        />
      }
    >
      <LineIcon icon={getDocumentBranchIcon({ importedFromDevice: device })} />
      {name && <span className="truncate">{name}</span>}
    </DropdownMenuTrigger>
  )
})

function BranchItem({ branch }: { readonly branch: DocumentBranch }) {
  const { t } = useTranslation()
  const { id, name, isPrimary, wasPrimary, wordCount, importedFromDevice: device } = branch
  return (
    <DropdownMenuRadioItem
      value={id}
      closeOnClick
      aria-description={device ? t('documentBranches.importedFrom', { device }) : undefined}
    >
      <LineIcon icon={getDocumentBranchIcon(branch)} />
      <span className="truncate" title={name}>
        {name}
      </span>
      <span className="ms-auto flex flex-none items-center gap-1 text-xs text-muted-foreground">
        {wasPrimary && !isPrimary && (
          <span title={t('documentBranches.formerPrimaryIndicatorTitle')}>
            <LineIcon icon={FORMER_PRIMARY_BRANCH_ICON} size={14} />
          </span>
        )}
        {isPrimary
          ? t('documentBranches.primary')
          : t('common.count.words', { count: wordCount ?? 0 })}
      </span>
    </DropdownMenuRadioItem>
  )
}

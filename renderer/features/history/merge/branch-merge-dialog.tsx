/*
 * Shows the dialog in which another branch is compared with the open one. The chosen source branch
 * decides which comparison is requested, and its result goes to the review, which holds the
 * choices. When the review confirms, the dialog adds the comparison to the merged text, so that
 * the caller knows which heads it was made from. Without `onMerge` the same dialog only compares,
 * with other texts and no way to save.
 */
import GitCompareIcon from '@hugeicons/core-free-icons/GitCompareIcon'
import type { DocumentBranch } from '@pages/foundation/data/documents/document-branches'
import {
  type BranchComparison,
  useDocumentBranchComparison,
} from '@pages/foundation/data/history/document-history'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useState } from 'react'
import { HistoryMessage } from '../text/history-message'
import { BranchMergeReview } from './branch-merge-review'

/** Saves a merged text, given both heads as they were compared. Resolves to whether it was saved. */
export type MergeAction = (
  merged: RichContentNode,
  compared: Pick<BranchComparison, 'source' | 'target'>,
  takenCount: number,
) => Promise<boolean>

type Props = {
  readonly appearance: EditorAppearanceValues
  readonly owner: DocumentOwner
  /**
   * The open branch: the one whose text is kept wherever nothing is taken from the source.
   */
  readonly targetBranch: DocumentBranch
  /**
   * May contain the target branch, which is not offered as a source.
   */
  readonly branches: readonly DocumentBranch[]
  /**
   * Read only when the dialog mounts; null starts with the first candidate.
   */
  readonly initialSourceBranchId: number | null
  /** Absent for a document that cannot be changed: the branches are then only compared. */
  readonly onMerge?: MergeAction
  readonly onClose: () => void
}

/** Compares the open branch with another, and takes the chosen passages from that one. */
export function BranchMergeDialog({
  appearance,
  owner,
  targetBranch,
  branches,
  initialSourceBranchId,
  onMerge,
  onClose,
}: Props) {
  const { t } = useTranslation()
  // A branch compared with itself would have no differences.
  const candidates = branches.filter(({ id }) => id !== targetBranch.id)
  const [chosenId, setChosenId] = useState(initialSourceBranchId)
  // The chosen id may be null or belong to no candidate, in which case the first one is used. With
  // no other branch at all, `source` is undefined, which the code below has to allow for.
  const source = candidates.find(({ id }) => id === chosenId) ?? candidates[0]
  const { data: comparison, isError } = useDocumentBranchComparison(
    owner,
    source?.id ?? null,
    targetBranch.id,
  )
  // The title names the target; the source is named by the select beside it.
  const title = t(`documentBranches.merge.${onMerge ? 'title' : 'compareTitle'}`, {
    name: targetBranch.name,
  })
  const body = () => {
    // A missing source is handled here, before the loading message, which would otherwise be shown
    // with nothing to wait for.
    if (isError || !source)
      return <HistoryMessage role="alert">{t('documentBranches.merge.loadFailed')}</HistoryMessage>
    if (!comparison)
      return <HistoryMessage role="status">{t('documentBranches.merge.loading')}</HistoryMessage>
    // The review works out its hunks and choices once, on mounting. The key of both head ids makes
    // it start afresh when another source is picked or either head moves; without it, old hunks
    // would stay under a new comparison.
    return (
      <BranchMergeReview
        key={`${comparison.source.headId}:${comparison.target.headId}`}
        owner={owner}
        appearance={appearance}
        comparison={comparison}
        onMerge={onMerge && ((merged, takenCount) => onMerge(merged, comparison, takenCount))}
        onClose={onClose}
      />
    )
  }
  // `open` is fixed, so a change that the dialog asks for can only be closing, and `onClose`
  // serves as the handler. A press outside closes it only when there are no choices to lose. The
  // select may report null, which is ignored so that the current source stays.
  return (
    // a slip beside the scroll bar must not close a long review
    <Dialog open disablePointerDismissal={onMerge !== undefined} onOpenChange={onClose}>
      <DialogContent className="history-dialog max-w-6xl">
        <header className="history-header grid grid-cols-1 gap-1">
          <div className="flex items-center gap-2 pe-8 max-sm:flex-wrap">
            <LineIcon icon={GitCompareIcon} className="flex-none text-muted-foreground" />
            <DialogTitle
              className="truncate text-nowrap max-sm:w-[calc(100%-1.5rem)]"
              title={title}
            >
              {title}
            </DialogTitle>
            <Select
              items={candidates.map(({ id, name }) => ({ value: id, label: name }))}
              value={source?.id ?? null}
              onValueChange={id => id && setChosenId(id)}
            >
              <SelectTrigger
                size="sm"
                aria-label={t('documentBranches.merge.sourceLabel')}
                className="-my-0.5 ms-2 w-48 flex-none max-sm:ms-0"
              >
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {candidates.map(({ id, name }) => (
                  <SelectItem key={id} value={id}>
                    {name}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </div>
          <DialogDescription>
            {t(`documentBranches.merge.${onMerge ? 'description' : 'compareDescription'}`)}
          </DialogDescription>
        </header>
        {body()}
      </DialogContent>
    </Dialog>
  )
}

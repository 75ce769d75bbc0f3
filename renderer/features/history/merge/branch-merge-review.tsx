/*
 * Lets the user go through the differences between two branches, pick a side for each and confirm
 * the merge. `useReview` compares the documents once and holds the choices and the focus, which
 * feed the list, the preview and the status line alike. Choices are also written to a map outside
 * the component, from which a later review of the same passages takes them up. The merged text is
 * assembled only on confirming.
 */
import { isValidStoredDocument } from '@pages/editor/saves/stored-document'
import type { BranchComparison } from '@pages/foundation/data/history/document-history'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import { chooseAgain, chooseSide } from '@shared/branch-merge/choose-side'
import {
  compareBranchDocuments,
  defaultMergeChoices,
  type MergeDifference,
  type MergeSide,
} from '@shared/branch-merge/compare-branch-documents'
import { documentBlockId } from '@shared/branch-merge/match-blocks'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useCallback, useEffect, useState } from 'react'
import { HistoryMessage } from '../text/history-message'
import { useClosingAction } from '../use-closing-action'
import { BranchMergeDifferenceRow } from './branch-merge-difference-row'
import { BranchMergePreview, type MergeFocus } from './branch-merge-preview'
import { DifferenceList } from './difference-list'
import { countTaken, differenceLabel, mergeStatus } from './merge-status'

type Props = {
  readonly owner: DocumentOwner
  readonly appearance: EditorAppearanceValues
  readonly comparison: BranchComparison
  /** Absent where the branches are only compared. Resolves to whether the merge was saved. */
  readonly onMerge?: (merged: RichContentNode, takenCount: number) => Promise<boolean>
  readonly onClose: () => void
}

/** By passage: whoever closes a review, to mend another passage for instance, goes on where it was left. */
const chosenSides = new Map<string, MergeSide>()

/** Of the target only the words count: an imported text gets ids everywhere with its first edit. */
function passageKey({ source, target }: BranchComparison, difference: MergeDifference): string {
  // Block ids and formatting do not reach the key from the target's side.
  const words = richContentToPlainText({ type: 'doc', content: difference.target }, 'asWritten')
  // A string, because a map compares objects by identity. The target is named by its branch and
  // not its head, so choices outlast edits to other passages, while a new source head starts
  // afresh. The id is blanked because it depends on how many differences come before, and would
  // change when one of those is mended.
  return JSON.stringify([
    source.headId,
    target.branchId,
    { ...difference, id: null, target: words },
  ])
}

/** The review of one pair of heads; give it a new key for another pair. */
export function BranchMergeReview({ owner, appearance, comparison, onMerge, onClose }: Props) {
  const { t } = useTranslation()
  const { source, target } = comparison
  const { isSupported, hunks, differences, choices, focus, choose, show } = useReview(comparison)
  // Called before the early returns below, since hooks must run in the same order on each render.
  const merging = useClosingAction(owner, onClose)
  // Has to come before the preview, which builds editor nodes from both contents.
  if (!isSupported)
    return <HistoryMessage role="alert">{t('versionHistory.unsupported')}</HistoryMessage>
  if (differences.length === 0) {
    return (
      <HistoryMessage role="status">
        {t('documentBranches.merge.identical', { source: source.name, target: target.name })}
      </HistoryMessage>
    )
  }
  // Worked out from the current choices on each render; it also decides whether confirming is
  // possible.
  const status = mergeStatus(t, comparison, differences.length, choices)
  // `elsewhere` gets the first name found for any source block of the difference. `choose` is
  // passed on only when merging, which is what removes the controls from the rows in a plain
  // comparison. While a merge runs, both buttons are disabled, so it can be neither cancelled here
  // nor started twice.
  return (
    <>
      <div className="merge-review">
        <div className="merge-differences">
          {comparison.baseAmbiguous && (
            <p className="px-5 pt-3 text-pretty text-muted-foreground">
              {t('documentBranches.merge.ambiguous')}
            </p>
          )}
          <DifferenceList differences={differences}>
            {difference => (
              <BranchMergeDifferenceRow
                difference={difference}
                label={differenceLabel(t, comparison, difference)}
                elsewhere={difference.source
                  .map(block => comparison.elsewhere[documentBlockId(block) ?? ''])
                  .find(name => name !== undefined)}
                choice={choices.get(difference.id)}
                active={difference.id === focus?.id}
                sourceName={source.name}
                targetName={target.name}
                onChoose={onMerge && choose}
                onShow={show}
              />
            )}
          </DifferenceList>
        </div>
        <div className="history-stage">
          <BranchMergePreview
            appearance={appearance}
            hunks={hunks}
            choices={choices}
            focus={focus}
            label={target.name}
          />
        </div>
      </div>
      <footer className="history-footer flex flex-wrap items-center gap-2">
        <p role="status" className="min-w-40 flex-1 text-muted-foreground tabular-nums">
          {onMerge
            ? status.text
            : t('documentBranches.merge.differenceCount', { count: differences.length })}
        </p>
        <Button variant="outline" disabled={merging.isRunning} onClick={onClose}>
          {t(onMerge ? 'common.cancel' : 'common.close')}
        </Button>
        {onMerge && (
          <Button
            focusableWhenDisabled
            disabled={merging.isRunning || !status.canConfirm}
            onClick={() =>
              merging.run(() => {
                // Built from the same hunks and choices as the preview, so what is saved matches
                // what was shown.
                const { merged } = assembleBranchMerge(target.content, hunks, choices)
                // The promise is returned so that `merging` can follow the save to its end.
                return onMerge(merged, countTaken(choices))
              })
            }
          >
            <span className="max-w-64 truncate">
              {t('documentBranches.merge.confirm', { name: target.name })}
            </span>
          </Button>
        )}
      </footer>
    </>
  )
}

/**
 * Holds the state of one review. Its results assume that `comparison` stays the same while
 * mounted, which the key set by the parent ensures.
 */
function useReview(comparison: BranchComparison) {
  const { base, source, target, baseAmbiguous } = comparison
  // State without a setter, used to compute this once per mount: a memo may be dropped and
  // computed again.
  const [compared] = useState(() => {
    // Without a common base the target takes its place, so that only the source can differ from
    // it.
    const hunks = compareBranchDocuments(base ?? target.content, source.content, target.content)
    const differences = hunks.filter(hunk => hunk.kind === 'difference')
    return {
      hunks,
      differences,
      keys: differences.map(difference => passageKey(comparison, difference)),
      isSupported: isValidStoredDocument(source.content) && isValidStoredDocument(target.content),
    }
  })
  // `keys` is in the order of `differences` and is read by id below, so an id must equal the
  // difference's index in that list.
  const { differences, keys } = compared
  const [choices, setChoices] = useState(() => {
    const defaults = defaultMergeChoices(compared.hunks, baseAmbiguous)
    // The lookup gives undefined for a passage that has no remembered side.
    return chooseAgain(differences, defaults, id => chosenSides.get(keys[id]!))
  })
  useEffect(() => {
    // Runs on mounting too, so sides set by default are remembered along with those picked by
    // hand.
    for (const [id, side] of choices) chosenSides.set(keys[id]!, side)
  }, [keys, choices])
  const [focus, setFocus] = useState<MergeFocus>(null)
  // A new object each time, so that a second click on the same row scrolls to it again. The
  // callback itself never changes, which the memoized rows depend on.
  const show = useCallback((id: number) => setFocus({ id }), [])
  const choose = useCallback(
    (id: number, side: MergeSide) => {
      // The updater form starts from the latest choices, so quick clicks do not undo each other
      // and `choices` need not be a dependency.
      setChoices(before => chooseSide(differences, before, id, side))
      // Brings the passage into view, so the effect of the choice can be seen.
      setFocus({ id })
    },
    [differences],
  )
  return { ...compared, choices, focus, choose, show }
}

/*
 * Turns the choices of a merge into one sentence and a flag for whether it can be confirmed, and
 * words the label of a single difference. The translate function comes in as an argument, so
 * nothing here depends on React.
 */
import type { BranchComparison } from '@pages/foundation/data/history/document-history'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { MergeChoices, MergeDifference } from '@shared/branch-merge/compare-branch-documents'

type Sides = Pick<BranchComparison, 'baseAmbiguous' | 'sourceMerged'> &
  Readonly<Record<'source' | 'target', { readonly name: string }>>

export const countTaken = (choices: MergeChoices) =>
  [...choices.values()].filter(side => side === 'source').length

/** What the choices amount to. Taking nothing is still a merge: it records the source as looked through. */
export function mergeStatus(
  t: Translate,
  { source: { name }, sourceMerged }: Sides,
  differenceCount: number,
  choices: MergeChoices,
) {
  // Counts entries without looking at their keys, so `choices` must hold differences of this
  // comparison alone.
  const undecided = differenceCount - choices.size
  const taken = countTaken(choices)
  if (undecided > 0)
    return {
      canConfirm: false,
      text: t('documentBranches.merge.undecidedCount', { count: undecided }),
    }
  if (taken > 0)
    return {
      canConfirm: true,
      text: t('documentBranches.merge.takenCount', { count: taken, name }),
    }
  return sourceMerged
    ? { canConfirm: false, text: t('documentBranches.merge.nothingNew', { name }) }
    : { canConfirm: true, text: t('documentBranches.merge.keepsAll', { name }) }
}

export function differenceLabel(t: Translate, sides: Sides, { changedBy }: MergeDifference) {
  // Comes first, so that with an ambiguous base no side is named as the one that changed.
  if (sides.baseAmbiguous) return t('documentBranches.merge.differs')
  if (changedBy === 'both') return t('documentBranches.merge.changedInBoth')
  // With 'both' handled above, `changedBy` is a key of `sides`.
  return t('documentBranches.merge.changedIn', { name: sides[changedBy].name })
}

/*
 * Renders one difference as a row: its label, a short excerpt and, when merging, the control that
 * picks a side. The excerpt comes from the side that changed, or from the other if that one has no
 * words, with its mentions resolved to current names. The row keeps no state. Clicks and choices
 * go to the parent by the difference's id.
 */
import { toExcerpt } from '@pages/foundation/documents/excerpt'
import { useResolvedExcerpt } from '@pages/foundation/documents/use-resolved-excerpt'
import { Badge } from '@pages/foundation/kit/badge'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import type { MergeDifference, MergeSide } from '@shared/branch-merge/compare-branch-documents'
import { memo, useMemo } from 'react'

type Props = {
  readonly difference: MergeDifference
  readonly label: string
  /** Another segment that has the passage by now. */
  readonly elsewhere?: string
  /**
   * Undefined until a side is picked, which shows the badge and leaves the control without a
   * selection.
   */
  readonly choice: MergeSide | undefined
  readonly active: boolean
  readonly sourceName: string
  readonly targetName: string
  /** Absent where the branches are only compared. */
  readonly onChoose?: (id: number, choice: MergeSide) => void
  readonly onShow: (id: number) => void
}

/**
 * Memoized, as a choice renders the whole review again. This helps only while the parent passes
 * callbacks that stay the same between renders.
 */
export const BranchMergeDifferenceRow = memo(function BranchMergeDifferenceRow(props: Props) {
  const { difference, elsewhere, choice, sourceName, targetName, onChoose } = props
  const { t } = useTranslation()
  // `wordsOf` builds a new object on each call; the memo keeps it the same one for as long as the
  // difference is the same.
  const excerpt = useResolvedExcerpt(
    useOpenProjectId(),
    useMemo(() => wordsOf(difference), [difference]),
  )
  // Both sides are searched, so a removed picture is found as well. Only top-level blocks count,
  // not images nested in others.
  const hasPicture = [...difference.source, ...difference.target].some(
    ({ type }) => type === 'image',
  )
  // Branch names can be long, so the label is cut to a fixed width; the tooltip holds a full
  // sentence with the name.
  const option = (value: MergeSide, name: string, tooltip: string) => ({
    value,
    tooltip,
    label: <span className="max-w-28 truncate">{name}</span>,
  })
  // The badge and the control depend on `onChoose`, so a plain comparison shows neither. The
  // control cannot hold undefined: an empty string stands for no choice, and is kept from reaching
  // `onChoose` when it comes back. An `elsewhere` that is blank still shows its line, with the
  // text for untitled, while undefined shows none.
  return (
    <div className="merge-difference">
      <button
        type="button"
        aria-current={props.active || undefined}
        onClick={() => props.onShow(difference.id)}
      >
        <span className="flex min-h-5 items-center justify-between gap-2">
          <span className="truncate font-semibold" title={props.label}>
            {props.label}
          </span>
          {onChoose && !choice && (
            <Badge className="flex-none [--chip:var(--primary)]">
              {t('documentBranches.merge.undecided')}
            </Badge>
          )}
        </span>
        <span className="line-clamp-2 wrap-anywhere text-muted-foreground">
          {excerpt || t(hasPicture ? 'common.image' : 'documentBranches.merge.noText')}
        </span>
        {elsewhere !== undefined && (
          <span className="wrap-anywhere">
            {t('documentBranches.merge.elsewhere', {
              name: elsewhere.trim() || t('common.shared.untitled'),
            })}
          </span>
        )}
      </button>
      {onChoose && (
        <SegmentedControl<MergeSide | ''>
          aria-label={t('documentBranches.merge.choose')}
          className="mx-2 mb-2"
          value={choice ?? ''}
          onValueChange={side => side && onChoose(difference.id, side)}
          options={[
            option(
              'target',
              targetName,
              t('documentBranches.merge.keepTarget', { name: targetName }),
            ),
            option(
              'source',
              sourceName,
              t('documentBranches.merge.takeSource', { name: sourceName }),
            ),
          ]}
        />
      )}
    </div>
  )
})

/** The side that changed; the other one where its words were removed. */
function wordsOf({ source, target, changedBy }: MergeDifference) {
  const sides = changedBy === 'target' ? [target, source] : [source, target]
  // Takes the first side with a non-empty excerpt. If the source changed and is now empty while
  // the target reads "Tom lies.", the target is taken. Where neither has words the result is
  // undefined, and the row falls back to its text for an image or for no text.
  return sides.map(content => ({ type: 'doc', content })).find(side => toExcerpt(side, 'asWritten'))
}

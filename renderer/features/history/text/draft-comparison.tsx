/*
 * Shows two texts side by side, each marked with what the other lacks. Both are parsed and
 * compared in either direction, and each column hands its text and changes to RevisionText. If one
 * of them cannot be parsed, a message takes the place of both columns.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { type ComponentProps, type CSSProperties, useMemo } from 'react'
import { computeTextChanges } from '../changes/compute-text-changes'
import { COMPARISON_MIN_PERCENT } from './comparison-width'
import { HistoryMessage } from './history-message'
import { parseRevision } from './parse-revision'
import { RevisionText } from './revision-text'

type Props = {
  readonly selected: RichContentNode
  readonly current: RichContentNode
  readonly currentPercent: number
  readonly appearance: EditorAppearanceValues
}

/** A save beside the current draft: on the left what has gone since, on the right what has come. */
export function DraftComparison({ selected, current, currentPercent, appearance }: Props) {
  const { t } = useTranslation()
  // Comparing the texts again at each step of a drag would be wasteful. The kept arrays also let
  // the memoized RevisionText skip its work, so a new width alone does not scroll a column back to
  // its first change.
  const changes = useMemo(() => changesOfBothSides(selected, current), [selected, current])
  if (!changes)
    return <HistoryMessage role="alert">{t('versionHistory.unsupported')}</HistoryMessage>
  return (
    <div
      className="history-comparison"
      style={{ gridTemplateColumns: `minmax(0, 1fr) ${currentPercent}%` }}
    >
      <Column
        label={t('versionHistory.selectedSave')}
        comparisonSide="older"
        content={selected}
        changes={changes.older}
        appearance={appearance}
      />
      <Column
        label={t('versionHistory.currentDraft')}
        comparisonSide="current"
        content={current}
        changes={changes.current}
        appearance={appearance}
        // revealed, not squeezed, while the handle is near the edge
        style={{
          minWidth: `${COMPARISON_MIN_PERCENT}cqw`,
          opacity: Math.min(currentPercent / COMPARISON_MIN_PERCENT, 1),
        }}
      />
    </div>
  )
}

/** Without deletions: the other column shows that text. */
function changesOfBothSides(selected: RichContentNode, current: RichContentNode) {
  // One rejected text is enough to give up, because a comparison needs both.
  const [older, newer] = [parseRevision(selected), parseRevision(current)]
  if (!older || !newer) return null
  // The arguments trade places: read backwards, from the draft to the save, a paragraph that has
  // gone since counts as added and is marked on the left.
  return {
    older: computeTextChanges(newer, older).changes.filter(({ kind }) => kind !== 'delete'),
    current: computeTextChanges(older, newer).changes.filter(({ kind }) => kind !== 'delete'),
  }
}

type ColumnProps = ComponentProps<typeof RevisionText> & { readonly style?: CSSProperties }

/**
 * `style` shapes the section and the rest goes on to RevisionText. Without `min-h-0` a long text
 * would stretch the column.
 */
const Column = ({ style, ...text }: ColumnProps) => (
  <section aria-label={text.label} className="flex min-h-0 flex-col" style={style}>
    <h3 className="truncate px-8 pt-3 pb-1 text-center text-xs text-muted-foreground">
      {text.label}
    </h3>
    <RevisionText {...text} />
  </section>
)

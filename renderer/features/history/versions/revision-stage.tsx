import { revisionContentQueryOptions } from '@pages/foundation/data/history/document-history'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useQuery } from '@tanstack/react-query'
import { AnimatePresence } from 'motion/react'
import { useRef, useState } from 'react'
import type { TextChange } from '../changes/text-change'
import { ComparisonDivider } from '../text/comparison-divider'
import { DraftComparison } from '../text/draft-comparison'
import { HistoryMessage } from '../text/history-message'
import { RevisionText } from '../text/revision-text'
import type { ShownRevision } from './use-shown-revision'

type Props = {
  readonly shown: ShownRevision
  readonly headId: number | null
  readonly appearance: EditorAppearanceValues
  readonly onCompare: () => void
}

const NO_CHANGES: readonly TextChange[] = []

/** The text area: one save, or that save beside the current draft. The width stays as the selection moves. */
export function RevisionStage({ shown, headId, appearance, onCompare }: Props) {
  const { t } = useTranslation()
  const area = useRef<HTMLDivElement>(null)
  const [percent, setPercent] = useState(0)
  // The editor was saved before the dialog opened, so the head is the current draft.
  const current = useQuery(revisionContentQueryOptions(headId)).data
  const canCompare = current && shown.revisionId !== headId
  const text = () => {
    if (shown.problem)
      return <HistoryMessage role="alert">{t(`versionHistory.${shown.problem}`)}</HistoryMessage>
    if (canCompare && percent > 0) {
      return (
        <DraftComparison
          selected={shown.content}
          current={current}
          currentPercent={percent}
          appearance={appearance}
        />
      )
    }
    const changes = shown.changes?.changes ?? NO_CHANGES
    return (
      <RevisionText
        content={shown.content}
        changes={changes}
        appearance={appearance}
        label={t('versionHistory.selectedSave')}
      />
    )
  }
  return (
    <div ref={area} className="history-stage">
      {text()}
      <AnimatePresence>
        {canCompare && (
          <ComparisonDivider
            percent={percent}
            onChange={setPercent}
            onIntent={onCompare}
            getAreaWidth={() => area.current?.clientWidth ?? 0}
          />
        )}
      </AnimatePresence>
    </div>
  )
}

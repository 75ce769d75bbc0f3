import type { Revision } from '@pages/foundation/data/history/document-history'
import { formatLongDateTime } from '@pages/foundation/format/dates'
import { Badge } from '@pages/foundation/kit/badge'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { TextChangeSummary } from '../changes/text-change'

type Props = { readonly revision: Revision; readonly changes: TextChangeSummary | undefined }

export function RevisionSummary({ revision: { origin, wordCount, createdAt }, changes }: Props) {
  const { t } = useTranslation()
  const { addedWords = 0, removedWords = 0 } = changes ?? {}
  return (
    <p className="flex min-h-5 flex-wrap items-center gap-x-3 text-muted-foreground tabular-nums">
      <span className="text-foreground">{formatLongDateTime(createdAt)}</span>
      {origin !== 'edit' && origin !== 'migration' && (
        <Badge className="border border-border bg-transparent">
          {t(`versionHistory.origin.${origin}`)}
        </Badge>
      )}
      <span>{t('common.count.words', { count: wordCount })}</span>
      {changes && addedWords + removedWords === 0 && <span>{t('versionHistory.noChanges')}</span>}
      {addedWords > 0 && <span>{t('versionHistory.changesAdded', { count: addedWords })}</span>}
      {removedWords > 0 && (
        <span className="text-destructive">
          {t('versionHistory.changesRemoved', { count: removedWords })}
        </span>
      )}
    </p>
  )
}

import type { LastEditedItem } from '@pages/foundation/data/projects/use-last-edited-items'
import { formatRelativeTime } from '@pages/foundation/format/dates'
import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'

/** A way back to a document, with its beginning to recognise it by. */
export function RecentItemCard({ kind, item }: LastEditedItem) {
  const { t } = useTranslation()
  const isSegment = kind === 'segment'
  return (
    <PageLink
      to={entityPath(kind, item.id)}
      className="flex min-h-36 flex-col gap-2 rounded-lg bg-muted/50 p-4 transition-colors hover:bg-muted"
    >
      <span className="flex items-center gap-2">
        <IconDisplay
          icon={kind === 'concept' ? item.type?.icon : null}
          className="flex-none text-muted-foreground"
        />
        <span className="truncate font-serif text-lg font-medium" title={item.name}>
          {item.name}
        </span>
      </span>
      {isSegment && (
        <span className="line-clamp-3 text-pretty text-muted-foreground">
          {item.planning_excerpt}
        </span>
      )}
      <span className="mt-auto text-xs text-muted-foreground">
        {isSegment && `${t('common.count.words', { count: item.word_count ?? 0 })} · `}
        {formatRelativeTime(item.updated_at)}
      </span>
    </PageLink>
  )
}

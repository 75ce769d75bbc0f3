import type { LastEditedItem } from '@pages/foundation/data/projects/use-last-edited-items'
import { Skeleton } from '@pages/foundation/kit/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useId } from 'react'
import { RecentItemCard } from './recent-item-card'

interface RecentItemsProps {
  items: readonly LastEditedItem[] | undefined
  hasFailed: boolean
}

export function RecentItems({ items, hasFailed }: RecentItemsProps) {
  const { t } = useTranslation()
  const headingId = useId()
  return (
    <section className="mt-12" aria-labelledby={headingId}>
      <h2 id={headingId} className="mb-4 font-serif text-lg font-medium">
        {t('dashboard.continueEditing')}
      </h2>
      {hasFailed ? (
        <p className="text-base text-muted-foreground">{t('dashboard.recentItemsUnavailable')}</p>
      ) : (
        <div className="grid grid-cols-[repeat(auto-fill,minmax(16rem,1fr))] gap-4">
          {items?.map(({ kind, item }) => (
            <RecentItemCard key={`${kind}-${item.id}`} {...({ kind, item } as LastEditedItem)} />
          )) ?? <RecentItemSkeletons />}
        </div>
      )}
    </section>
  )
}

const RecentItemSkeletons = () => (
  <>
    <Skeleton className="min-h-36" />
    <Skeleton className="min-h-36" />
    <Skeleton className="min-h-36" />
  </>
)

import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import type { LastEditedItem } from '@pages/foundation/data/projects/use-last-edited-items'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DashboardSection } from '../dashboard-section'
import { RecentItemCard } from './recent-item-card'

/** A shorter list holds every document of the project. */
const FULL_LIST = 3

const PLACEHOLDERS = {
  segment: { icon: File02Icon, text: 'dashboard.noSegmentsCreated' },
  concept: { icon: CubeIcon, text: 'dashboard.noConceptsCreated' },
} as const

type RecentItemsProps = {
  readonly items: readonly LastEditedItem[] | undefined
  readonly hasFailed: boolean
}

export function RecentItems({ items = [], hasFailed }: RecentItemsProps) {
  const { t } = useTranslation()
  const missingKinds = (['segment', 'concept'] as const).filter(
    kind => items.length < FULL_LIST && !items.some(item => item.kind === kind),
  )
  return (
    <DashboardSection title={t('dashboard.continueEditing')}>
      {hasFailed ? (
        <p className="empty-state">{t('dashboard.recentItemsUnavailable')}</p>
      ) : (
        <div className="grid grid-cols-1 gap-4 @2xl:grid-cols-3">
          {items.map(recent => (
            <RecentItemCard key={`${recent.kind}-${recent.item.id}`} recent={recent} />
          ))}
          {missingKinds.map(kind => (
            <p
              key={kind}
              className="flex min-h-28 items-center justify-center gap-2 rounded-lg border border-dashed border-border text-xs text-muted-foreground"
            >
              <LineIcon icon={PLACEHOLDERS[kind].icon} />
              {t(PLACEHOLDERS[kind].text)}
            </p>
          ))}
        </div>
      )}
    </DashboardSection>
  )
}

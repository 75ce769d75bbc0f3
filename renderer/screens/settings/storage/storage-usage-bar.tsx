/*
 * Draws the workspace's disk usage as a total, a segmented bar and a legend. Bar and legend are
 * built from the same filtered list, so their colours and order agree. Without usage data a
 * skeleton stands in for the total, and the bar and legend are empty.
 */
import { formatByteSize } from '@pages/foundation/format/numbers'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  STORAGE_CATEGORIES,
  type StorageCategory,
  type StorageUsage,
} from '@shared/storage/storage-usage'

/**
 * The record type demands a colour for each category, so a new category won't compile without one.
 * Backup copies take a half-strength mix of the backups' colour.
 */
const COLORS: Readonly<Record<StorageCategory, string>> = {
  database: 'var(--colour-1)',
  media: 'var(--colour-2)',
  backups: 'var(--colour-3)',
  backupCopies: 'color-mix(in oklab, var(--colour-3) 50%, var(--background))',
  sync: 'var(--colour-4)',
  other: 'var(--muted-foreground)',
}

/** Empty categories are left out. */
export function StorageUsageBar({ usage }: { usage: StorageUsage | undefined }) {
  const { t } = useTranslation()
  // Order follows `STORAGE_CATEGORIES`, not size. Missing usage counts as 0 bytes and is filtered
  // out.
  const parts = STORAGE_CATEGORIES.map(category => ({
    category,
    bytes: usage?.bytes[category] ?? 0,
    backgroundColor: COLORS[category],
  })).filter(({ bytes }) => bytes > 0)
  // Segment widths are shares of this sum: 300 and 100 bytes give 75% and 25%. A total of 0 means
  // no parts, so nothing is divided by it.
  const total = parts.reduce((sum, { bytes }) => sum + bytes, 0)
  return (
    <div className="grid gap-2 pt-2 pb-4 tabular-nums">
      <div className="flex justify-between text-base">
        {usage ? (
          <span>{t('workspaceLocation.storage.used', { size: formatByteSize(total) })}</span>
        ) : (
          <Skeleton className="h-5 w-24" />
        )}
        {typeof usage?.freeBytes === 'number' && (
          <span className="text-muted-foreground">
            {t('workspaceLocation.storage.free', { size: formatByteSize(usage.freeBytes) })}
          </span>
        )}
      </div>
      <div aria-hidden="true" className="flex h-2 gap-px overflow-hidden rounded-full bg-muted">
        {parts.map(({ category, bytes, backgroundColor }) => (
          <span
            key={category}
            className="min-w-1 motion-safe:transition-[width]"
            style={{ width: `${(100 * bytes) / total}%`, backgroundColor }}
          />
        ))}
      </div>
      <ul className="flex min-h-4 flex-wrap gap-x-4 gap-y-1 text-xs">
        {parts.map(({ category, bytes, backgroundColor }) => (
          <li key={category} className="flex items-center gap-1.5">
            <span className="size-2 rounded-full" style={{ backgroundColor }} />
            {t(`workspaceLocation.storage.categories.${category}`)}
            <span className="text-muted-foreground">{formatByteSize(bytes)}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}

/*
 * Turns a segment record into the props of `EntityPreviewCard`. Title and word count fall back to
 * values from the caller, so the card can be drawn without a record. While the excerpt is empty,
 * `isLoading` decides between skeleton lines and the text for an empty one.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import type { SegmentRecord } from '../data/documents/entity-records'
import { useExcerptBelowTitle } from '../documents/use-resolved-excerpt'
import { formatRelativeTime } from '../format/dates'
import { LineIcon } from '../icons/line-icon'
import { useTranslation } from '../texts/translate'
import { EntityPreviewCard } from './entity-preview-card'
import { PreviewExcerpt } from './preview-excerpt'
import { useReadableColor } from './use-readable-color'

type SegmentPreviewCardProps = {
  readonly segment?: Pick<
    SegmentRecord,
    'project_id' | 'name' | 'description' | 'word_count' | 'folderColor' | 'updated_at'
  > | null
  readonly fallbackTitle: string
  readonly fallbackWordCount?: number | null
  readonly isLoading?: boolean
}

/** A segment at a glance: how its text begins, how long it is, and when it was changed. */
export function SegmentPreviewCard({
  segment,
  fallbackTitle,
  fallbackWordCount,
  isLoading = false,
}: SegmentPreviewCardProps) {
  const { t } = useTranslation()
  const readable = useReadableColor()
  const excerpt = useExcerptBelowTitle(segment)
  // `??` keeps a stored count of 0, while the `||` of the title also replaces an empty name.
  // Without a number from either side the label is empty, and the card then hides the time of the
  // change too.
  const wordCount = segment?.word_count ?? fallbackWordCount
  return (
    <EntityPreviewCard
      title={segment?.name || fallbackTitle}
      icon={<LineIcon icon={File02Icon} size={18} />}
      iconColor={readable(segment?.folderColor)}
      excerpt={<PreviewExcerpt text={excerpt} isLoading={isLoading} />}
      wordCountLabel={
        typeof wordCount === 'number' ? t('common.count.words', { count: wordCount }) : ''
      }
      updatedLabel={formatRelativeTime(segment?.updated_at)}
    />
  )
}

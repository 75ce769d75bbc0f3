/*
 * Turns a concept into the props of `EntityPreviewCard`. The hooks run whether or not there is a
 * concept, so the same card serves while one is absent: the title falls back, the word count stays
 * empty, and `isLoading` reaches only the excerpt.
 */
import { resolveConceptColor } from '@shared/colors/hex-color'
import type { ConceptRecord } from '../data/documents/entity-records'
import { useExcerptBelowTitle } from '../documents/use-resolved-excerpt'
import { formatRelativeTime } from '../format/dates'
import { renderIconByName } from '../icons/icon'
import { useTranslation } from '../texts/translate'
import { EntityPreviewCard } from './entity-preview-card'
import { PreviewExcerpt } from './preview-excerpt'
import { collectPreviewImages } from './preview-images'
import { useReadableColor } from './use-readable-color'

interface ConceptPreviewCardProps {
  concept?: ConceptRecord | null
  /** Shown while there is no concept. */
  fallbackTitle: string
  isLoading?: boolean
}

/** A concept at a glance: its pictures and colours, and how its text begins. */
export function ConceptPreviewCard({
  concept,
  fallbackTitle,
  isLoading = false,
}: ConceptPreviewCardProps) {
  const { t } = useTranslation()
  const excerpt = useExcerptBelowTitle(concept)
  // The title's colour is resolved from the concept's own and its type's, the icon's from the type
  // alone; both pass through `readable`.
  const readable = useReadableColor()
  // `||` rather than `??`, so that a blank icon, empty after `trim`, also gives way to the icon of
  // the type.
  const icon = concept?.icon?.trim() || concept?.type?.icon
  return (
    <EntityPreviewCard
      title={concept?.name || fallbackTitle}
      titleStyle={{ color: readable(resolveConceptColor(concept?.color, concept?.type?.color)) }}
      icon={renderIconByName(icon, { size: 18, strokeWidth: 1.5 })}
      iconColor={readable(concept?.type?.color)}
      images={collectPreviewImages(concept)}
      excerpt={<PreviewExcerpt text={excerpt} isLoading={isLoading} />}
      wordCountLabel={concept ? t('common.count.words', { count: concept.word_count ?? 0 }) : ''}
      updatedLabel={formatRelativeTime(concept?.updated_at)}
    />
  )
}

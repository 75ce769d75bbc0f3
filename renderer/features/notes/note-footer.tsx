/*
 * Supplies two independent parts of a card's footer: a mark for links to the editor and the note's
 * tags. The mark is drawn from a number alone, while the tags are loaded by project and note id.
 */
import Link04Icon from '@hugeicons/core-free-icons/Link04Icon'
import { useEntityLabels } from '@pages/foundation/data/labels/entity-labels'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { CompactTagList } from '../tags/compact-tag-list'

export function NoteEditorLinkIndicator({ count }: { readonly count: number }) {
  const { t } = useTranslation()
  // Without links there is no mark. One link shows only the icon, and from two on the number
  // stands beside it.
  if (count <= 0) return null
  const label = count === 1 ? t('notes.linkedToEditor') : t('notes.linkedToEditorCount', { count })
  return (
    <span
      role="img"
      aria-label={label}
      title={label}
      className="flex h-5 flex-none items-center gap-0.5 text-2xs text-muted-foreground"
    >
      <LineIcon icon={Link04Icon} size={12} />
      {count > 1 && count}
    </span>
  )
}

type NoteTagsProps = { readonly projectId: number; readonly noteId: number; readonly title: string }

export function NoteTags({ projectId, noteId, title }: NoteTagsProps) {
  const { t } = useTranslation()
  // One object for the query and the list, so the tags shown and the tags edited belong to the
  // same entity.
  const entity = { projectId, entityType: 'note', entityId: noteId } as const
  const query = useEntityLabels(entity)
  const label = t('notes.editTagsAria', { name: title })
  // True only if the first load failed. After a failed refetch the known tags stay in view.
  if (query.isLoadingError)
    return <InlineLoadFailure queries={[query]} text={t('tags.loadFailed')} />
  return <CompactTagList {...entity} tags={query.data ?? []} triggerAriaLabel={label} />
}

/*
 * Supplies pieces from which kanban cards are put together: the tag list, the menu item that takes
 * a card off the board, nested notes and chips for linked entities. They work from the data on the
 * card, and the nested notes also follow the board's view preferences. The notes and chips render
 * nothing when they have nothing to show.
 */
import { Note } from '@pages/features/notes/note'
import { CompactTagList } from '@pages/features/tags/compact-tag-list'
import { scopeIcons } from '@pages/features/tags/scope-icons'
import { useRemoveEntityLabel } from '@pages/foundation/data/labels/entity-labels'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import { DropdownMenuItem } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import type { KanbanCard, KanbanLinkedEntity } from '@shared/planning/kanban-board'
import { useAtomValue } from 'jotai'
import { kanbanViewPreferencesAtom } from '../view-preferences'

type CardProps = { readonly card: KanbanCard }

/**
 * The card writes `project_id` where the tag list and the label mutation expect `projectId`; both
 * get the entity in this one shape.
 */
const entityOf = ({ project_id, entityType, entityId }: KanbanCard) => ({
  projectId: project_id,
  entityType,
  entityId,
})

export function KanbanCardTags({ card }: CardProps) {
  const { t } = useTranslation()
  // The tag in `card.labelId` is passed as hidden: it is the one that puts the card in its column.
  const { entityType, entityId } = card
  return (
    <CompactTagList
      {...entityOf(card)}
      tags={card.labels}
      hiddenTagId={card.labelId}
      triggerAriaLabel={t('kanban.cards.editTagsAria', { entityType, entityId })}
    />
  )
}

/** Takes the column's tag off the entity; nothing else of it changes. */
export function RemoveFromBoardItem({ card }: CardProps) {
  const { t } = useTranslation()
  const { mutate: removeLabel } = useRemoveEntityLabel()
  return (
    <DropdownMenuItem onClick={() => removeLabel({ ...entityOf(card), labelId: card.labelId })}>
      <Glyph name="minus" size={16} />
      {t('kanban.cards.removeFromBoard')}
    </DropdownMenuItem>
  )
}

export function KanbanNestedNotes({ card }: CardProps) {
  const { t } = useTranslation()
  // Read from a shared atom, so a change of the preference rerenders the cards that show this
  // block.
  const { showNestedNotes } = useAtomValue(kanbanViewPreferencesAtom)
  if (!showNestedNotes || card.nestedNotes.length === 0) return null
  return (
    <div data-card-interactive="true" className="mt-1 grid cursor-auto grid-cols-1 gap-1">
      <h3 className="text-2xs font-semibold text-muted-foreground">
        {t('kanban.cards.nestedNotes')}
      </h3>
      {card.nestedNotes.map(note => (
        <Note key={note.id} note={note} projectId={card.project_id} lines={2} footer={null} />
      ))}
    </div>
  )
}

/**
 * Links to the entities tied to a card. Type and id together form the key, because a concept and a
 * segment may have the same id.
 */
export function KanbanLinkedEntityChips({ entities }: { entities: readonly KanbanLinkedEntity[] }) {
  const { t } = useTranslation()
  // Stands before the early return, so that the number of hooks stays the same when the list
  // becomes empty or fills.
  const hintOf = useNamesakeHints()
  if (entities.length === 0) return null
  return (
    <div className="tag-row mt-1.5">
      {entities.map(({ entityType, entityId: id, ...entity }) => {
        // A name of nothing but spaces counts as missing: `"  "` on concept 12 gives the concept
        // fallback text with id 12. The hint is added afterwards, so it can also tell fallback
        // names apart.
        const ownName = entity.name.trim() || t(`kanban.cards.${entityType}Fallback`, { id })
        const name = nameWithHint(ownName, hintOf(entityType, id))
        // The visible name may be cut off, so `title` and the label carry it in full.
        return (
          <PageLink
            key={`${entityType}-${id}`}
            to={entityPath(entityType, id)}
            title={name}
            aria-label={t('kanban.cards.openLinkedEntity', {
              entityType: t(`common.${entityType}`),
              name,
            })}
            className="chip max-w-full"
          >
            <LineIcon icon={scopeIcons[entityType]} size={12} className="flex-none" />
            <span className="truncate leading-4">{name}</span>
          </PageLink>
        )
      })}
    </div>
  )
}

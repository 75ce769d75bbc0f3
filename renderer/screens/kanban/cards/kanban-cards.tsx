import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { Note } from '@pages/features/notes/note'
import { scopeIcons } from '@pages/features/tags/scope-icons'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { toPercentString } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { NameHint } from '@pages/foundation/kit/name-hint'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { KanbanCard } from '@shared/planning/kanban-board'
import { memo } from 'react'
import { useBoard } from '../board-context'
import {
  KanbanCardTags,
  KanbanLinkedEntityChips,
  KanbanNestedNotes,
  RemoveFromBoardItem,
} from './card-parts'

type CardProps = { readonly card: KanbanCard }

export const KanbanNoteCard = memo(function KanbanNoteCard({
  card,
  autoFocus,
}: CardProps & { readonly autoFocus: boolean }) {
  const { projectId, requestDelete, requestFocus } = useBoard()
  return (
    <Note
      note={card}
      projectId={projectId}
      lines={2}
      autoFocus={autoFocus}
      onAutoFocused={() => requestFocus(null)}
      onRequestDelete={() => requestDelete(card)}
      menuItems={<RemoveFromBoardItem card={card} />}
      footer={<KanbanCardTags card={card} />}
    >
      <KanbanLinkedEntityChips entities={card.linkedEntities} />
      <KanbanNestedNotes card={card} />
    </Note>
  )
})

/** The card of a concept, segment or image. */
export const KanbanEntityCard = memo(function KanbanEntityCard({ card }: CardProps) {
  const { t } = useTranslation()
  const { title, entityType, thumbnailUrl, previewText } = card
  const hint = useNamesakeHints()(entityType, card.entityId)
  const focus = [card.thumbnailPositionX, card.thumbnailPositionY]
  return (
    <div className="planning-card grid min-h-14.5 grid-cols-1 content-start gap-1">
      <div className="-me-2 flex items-center gap-1.5">
        <span
          role="img"
          aria-label={t(`common.${entityType}`)}
          title={t(`common.${entityType}`)}
          className="text-muted-foreground"
        >
          <LineIcon icon={scopeIcons[entityType]} />
        </span>
        <span title={title} className="flex-1 truncate font-serif text-base font-medium">
          {title}
        </span>
        {hint && !previewText?.startsWith(hint) && <NameHint text={hint} />}
        <KanbanCardActionsMenu card={card} />
      </div>
      {thumbnailUrl && (
        <img
          src={thumbnailUrl}
          alt={title}
          draggable={false}
          className="h-32 w-full rounded-sm object-cover"
          style={{ objectPosition: focus.map(axis => toPercentString(axis ?? 50)).join(' ') }}
        />
      )}
      {previewText && <p className="line-clamp-3 text-xs text-muted-foreground">{previewText}</p>}
      <KanbanNestedNotes card={card} />
      <div className="card-footer mt-0">
        <KanbanCardTags card={card} />
      </div>
    </div>
  )
})

function KanbanCardActionsMenu({ card }: CardProps) {
  const { t } = useTranslation()
  const { requestDelete } = useBoard()
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger
        render={
          <Button
            variant="ghost"
            size="iconXs"
            className="card-action"
            tooltip={t('common.actions')}
            aria-label={t('kanban.cards.actionsAria', { title: card.title })}
          />
        }
      >
        <LineIcon icon={MoreHorizontalIcon} size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <RemoveFromBoardItem card={card} />
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onClick={() => requestDelete(card)}>
          <LineIcon icon={Delete02Icon} />
          {t('common.delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

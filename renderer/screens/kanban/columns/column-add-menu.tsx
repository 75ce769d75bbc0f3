import { scopeIcons } from '@pages/features/tags/scope-icons'
import { useMoveKanbanCard } from '@pages/foundation/data/kanban/kanban'
import { useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
  MenuEntries,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { MenuOfNames } from '@pages/foundation/kit/menus/menu-of-names'
import { SearchableMenu } from '@pages/foundation/kit/menus/menu-search'
import { NameHint } from '@pages/foundation/kit/name-hint'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import {
  type KanbanColumn,
  type KanbanEntityType,
  SUPPORTED_KANBAN_ENTITY_TYPES,
} from '@shared/planning/kanban-board'
import type { ReactElement } from 'react'
import { useBoard } from '../board-context'
import { existingItemHooks } from './existing-items'

type ColumnAddMenuProps = {
  readonly column: KanbanColumn
  readonly trigger: ReactElement
  readonly onAddNote: () => void
}

export function ColumnAddMenu({ column, trigger, onAddNote }: ColumnAddMenuProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger render={trigger} />
      <DropdownMenuContent className="w-52">
        <DropdownMenuItem onClick={onAddNote}>
          <Glyph name="plus" size={16} />
          {t('kanban.list.newNote')}
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        {SUPPORTED_KANBAN_ENTITY_TYPES.map(type => (
          <SearchableMenu key={type}>
            <DropdownMenuSub>
              <DropdownMenuSubTrigger aria-haspopup="dialog">
                <LineIcon icon={scopeIcons[type]} />
                {t(`kanban.existing.${type}`)}
              </DropdownMenuSubTrigger>
              <DropdownMenuSubContent hasField className="w-64">
                <ExistingItems column={column} type={type} />
              </DropdownMenuSubContent>
            </DropdownMenuSub>
          </SearchableMenu>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function ExistingItems({ column, type }: { column: KanbanColumn; type: KanbanEntityType }) {
  const { t } = useTranslation()
  const { projectId } = useBoard()
  const useItems = existingItemHooks[type]
  const { items, error } = useItems(projectId)
  const moveCard = useMoveKanbanCard(projectId)
  const hintOf = useNamesakeHints()
  const present = new Set(column.cards.map(card => card.entityType === type && card.entityId))
  const isPresent = ({ id }: { readonly id: number }) => present.has(id)
  if (items?.every(isPresent))
    return (
      <MenuEntries>
        <DropdownMenuItem disabled>{t('kanban.existing.none')}</DropdownMenuItem>
      </MenuEntries>
    )
  const end = { toLabelId: column.labelId, toIndex: column.cards.length }
  return (
    <MenuOfNames
      items={items ?? []}
      namesOf={({ name }) => name}
      isTaken={isPresent}
      placeholder={t('kanban.existing.search', {
        items: t(`kanban.existing.${type}`).toLowerCase(),
      })}
      whyNothing={why => {
        if (!items) return error?.message ?? t('common.loading')
        return t(`kanban.existing.${why === 'allTaken' ? 'present' : 'noMatch'}`)
      }}
      renderItem={({ id, name, icon, style }) => (
        <DropdownMenuItem
          key={id}
          title={name}
          onClick={() => attempt(() => moveCard({ entityType: type, entityId: id, ...end }))}
        >
          {icon ?? <LineIcon icon={scopeIcons[type]} />}
          <span className="truncate in-data-highlighted:text-inherit!" style={style}>
            {name}
          </span>
          <NameHint text={hintOf(type, id)} />
        </DropdownMenuItem>
      )}
    />
  )
}

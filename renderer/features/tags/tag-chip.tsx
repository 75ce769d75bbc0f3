import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Tag } from './tag'
import { TagBadge } from './tag-badge'

type TagChipProps = {
  readonly tag: Tag
  readonly index: number
  readonly isLast: boolean
  readonly onMove: (toIndex: number) => void
  readonly onEdit: () => void
  readonly onRemove: () => void
}

/** One tag of an entity, with a menu to move, edit or remove it. */
export function TagChip({ tag, index, isLast, onMove, onEdit, onRemove }: TagChipProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger>
        <TagBadge name={tag.name} color={tag.color} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="center" sideOffset={2}>
        {index > 0 && (
          <DropdownMenuItem onClick={() => onMove(0)}>{t('tags.moveFirst')}</DropdownMenuItem>
        )}
        <DropdownMenuItem disabled={index === 0} onClick={() => onMove(index - 1)}>
          {t('tags.moveLeft')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled={isLast} onClick={() => onMove(index + 1)}>
          {t('tags.moveRight')}
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem onClick={onEdit}>{t('common.edit')}</DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onClick={onRemove}>
          {t('common.delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

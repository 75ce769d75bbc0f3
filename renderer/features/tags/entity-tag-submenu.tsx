import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import {
  type LabelledEntity,
  useEntityLabels,
  useToggleEntityLabel,
} from '@pages/foundation/data/labels/entity-labels'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  MenuEntries,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { SearchableMenu } from '@pages/foundation/kit/menus/menu-search'
import { useTranslation } from '@pages/foundation/texts/translate'
import { TagPickerMenu } from './tag-picker-menu'

type EntityTagSubmenuProps = LabelledEntity & {
  readonly triggerLabel?: string
  readonly onCreateTag?: (name: string) => void
}

/** The tags of an entity, as an entry of its menu. */
export function EntityTagSubmenu({ triggerLabel, onCreateTag, ...entity }: EntityTagSubmenuProps) {
  const { t } = useTranslation()
  const { data: tags = [], isLoadingError } = useEntityLabels(entity)
  const toggle = useToggleEntityLabel(entity)
  return (
    <SearchableMenu>
      <DropdownMenuSub>
        <DropdownMenuSubTrigger aria-haspopup="dialog">
          <LineIcon icon={Tag01Icon} />
          {triggerLabel ?? t('sidebar.items.updateTag')}
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent hasField className="w-56">
          {isLoadingError ? (
            <MenuEntries>
              <DropdownMenuItem disabled>{t('tags.loadFailed')}</DropdownMenuItem>
            </MenuEntries>
          ) : (
            <TagPickerMenu
              {...entity}
              selectedLabelIds={tags.map(({ id }) => id)}
              onToggleLabel={toggle}
              onCreateTag={onCreateTag}
            />
          )}
        </DropdownMenuSubContent>
      </DropdownMenuSub>
    </SearchableMenu>
  )
}

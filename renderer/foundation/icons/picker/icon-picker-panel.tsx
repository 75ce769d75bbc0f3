/*
 * Lets the user search, page through and pick an icon, and reports the picked name to the caller.
 * The typed text passes through useSettledValue before it is searched, and the result is then cut
 * into pages, so the input shows every key at once while the grids follow the settled query. The
 * selected row, the recent grid and the result grid share one pick step, which tells the caller
 * and then remembers the name. The panel does not hold the selection itself: it shows whatever
 * selectedIcon it is given.
 */
import Cancel01Icon from '@hugeicons/core-free-icons/Cancel01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useMemo, useState } from 'react'
import { useSettledValue } from '../../data/use-settled-value'
import { mergeClassNames } from '../../kit/class-names'
import { DropdownMenuItem, MenuEntries } from '../../kit/menus/dropdown-menu'
import { IconToggleGrid } from '../../kit/pickers/icon-toggle-grid'
import { PickerSearchInput } from '../../kit/pickers/picker-search-input'
import { usePagedList } from '../../kit/pickers/use-paged-list'
import { useRecentList } from '../../kit/pickers/use-recent-list'
import { useTranslation } from '../../texts/translate'
import { renderIconByName } from '../icon'
import { CreateListItem, IconListItem } from '../icon-list-item'
import { iconLabel } from '../icon-names'
import { recentIconsAtom } from '../recent-picks'
import { pickableIcons, useIconSearch } from './use-icon-search'

/** Fills the list, so that “Load more” stays where it is pressed. */
const ICON_PICKER_PAGE_SIZE = 64
const ICON_PICKER_RECENT_LIMIT = 16
const QUIET_TYPING_MS = 300

export interface IconPickerProps {
  onIconSelect: (name: string) => void
  /** Offers to go back to the thing's own icon. */
  onIconReset?: () => void
  /** The picker lies in a menu, whose arrow keys should reach the reset row. */
  resetAsMenuItem?: boolean
  /**
   * Null, undefined or a name that is not among the pickable icons hides the row of the selected
   * icon.
   */
  selectedIcon?: string | null
  autoFocusSearch?: boolean
  className?: string
}

const caption = 'px-2 text-xs text-muted-foreground'

export const IconPickerPanel = ({
  onIconSelect,
  onIconReset,
  resetAsMenuItem = false,
  selectedIcon,
  autoFocusSearch = false,
  className,
}: IconPickerProps) => {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  const query = useSettledValue(typed, QUIET_TYPING_MS)
  // A blank query gives the whole list at once. Otherwise the grid keeps its former icons until
  // the worker answers, so it does not flash empty between two queries.
  const found = useIconSearch(query)
  const { visible, remaining, showMore } = usePagedList(found, ICON_PICKER_PAGE_SIZE, query)
  const [recent, remember] = useRecentList(recentIconsAtom, ICON_PICKER_RECENT_LIMIT)
  // Built once per mounted panel, because the list is thousands of names long and is asked about
  // the selected and the recent icons on every render.
  const isPickable = useMemo(() => new Set(pickableIcons), [])
  // The recent names come from a stored list and may name icons that can no longer be picked. They
  // are left out here, but not removed from the stored list.
  const recentIcons = recent.filter(name => isPickable.has(name))

  // The caller hears of the pick first, so a name is not remembered if onIconSelect throws.
  // Pressing the row of the selected icon comes here too and reports the same name again.
  const pick = (name: string) => {
    onIconSelect(name)
    remember(name)
  }
  // Draws the recent and the found icons alike; the label is given for the recent ones alone.
  const gridOf = (items: readonly string[], label?: string) => (
    <IconToggleGrid
      items={items}
      selected={selectedIcon}
      label={label}
      getLabel={iconLabel}
      renderItem={name => renderIconByName(name, { className: 'size-5', strokeWidth: 1.5 })}
      onSelect={pick}
    />
  )

  return (
    <div className={mergeClassNames('flex max-h-88 w-76 flex-col gap-2 p-1', className)}>
      {onIconReset && <ResetRow asMenuItem={resetAsMenuItem} onReset={onIconReset} />}
      {selectedIcon && isPickable.has(selectedIcon) && (
        <div>
          <div className={caption}>{t('iconPicker.selected')}</div>
          <IconListItem
            icon={renderIconByName(selectedIcon, { strokeWidth: 1.5 })}
            active
            showActiveCheck
            onClick={() => pick(selectedIcon)}
          >
            {iconLabel(selectedIcon)}
          </IconListItem>
        </div>
      )}
      <PickerSearchInput
        value={typed}
        placeholder={t('iconPicker.searchPlaceholder')}
        autoFocus={autoFocusSearch}
        onChange={setTyped}
      />
      <div className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto">
        {query.trim() === '' && recentIcons.length > 0 && (
          <div className="flex flex-col gap-1">
            <div className={caption}>{t('common.shared.recent')}</div>
            {gridOf(recentIcons, t('common.shared.recent'))}
          </div>
        )}
        {visible.length > 0 ? (
          gridOf(visible)
        ) : (
          <p className={caption}>{t('iconPicker.noIconsFound')}</p>
        )}
      </div>
      {remaining > 0 && (
        <CreateListItem label={t('iconPicker.loadMore', { count: remaining })} onClick={showMore} />
      )}
    </div>
  )
}

/**
 * The same row serves both places: it stands alone, or it is handed to a menu item as the element
 * to render. The click handler sits on the row in either case.
 */
const ResetRow = ({ asMenuItem, onReset }: { asMenuItem: boolean; onReset: () => void }) => {
  const { t } = useTranslation()
  const row = (
    <IconListItem
      icon={<HugeiconsIcon icon={Cancel01Icon} strokeWidth={1.5} aria-hidden="true" />}
      onClick={onReset}
    >
      {t('common.shared.removeCustomIcon')}
    </IconListItem>
  )
  if (!asMenuItem) return row
  return (
    <MenuEntries>
      <DropdownMenuItem render={row} />
    </MenuEntries>
  )
}

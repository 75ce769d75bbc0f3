import { useSortable } from '@dnd-kit/sortable'
import { renderIconByName } from '@pages/foundation/icons/icon'
import { IconPicker } from '@pages/foundation/icons/icon-picker'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { DropIndicator } from '@pages/foundation/kit/drag/drop-indicator'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuSub,
  ContextMenuSubContent,
  ContextMenuSubTrigger,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { wantsNewTab } from '@pages/workspace/navigation'
import { PageName } from '@pages/workspace/pages/page-name'
import type { MainNavigationItem as Preference } from '@shared/preferences/main-navigation-preferences'
import { type MouseEvent, type ReactNode, useState } from 'react'
import { RailTooltip } from './rail-tooltip'
import type { RailItem } from './use-rail-entries'

type MainNavigationItemProps = {
  readonly item: RailItem
  readonly preference: Preference
  readonly active: boolean
  readonly sidebarPreviewOpen: boolean
  readonly isDragActive: boolean
  readonly dropIndicatorBefore: boolean
  readonly dropIndicatorAfter: boolean
  readonly onOpen: (isNewTab: boolean) => void
  readonly onHide: () => void
  readonly onIconChange: (iconName: string | null) => void
  /** More entries for the item's menu. */
  readonly children?: ReactNode
}

/** A page or a pin, as a button of the rail. */
export function MainNavigationItem({
  item,
  preference,
  active,
  sidebarPreviewOpen,
  isDragActive,
  dropIndicatorBefore,
  dropIndicatorAfter,
  onOpen,
  onHide,
  onIconChange,
  children,
}: MainNavigationItemProps) {
  const { t } = useTranslation()
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const { listeners, setNodeRef, isDragging } = useSortable({ id: item.id })
  const { title, icon } = item
  const open = (event: MouseEvent) => {
    const isNewTab = wantsNewTab(event)
    if (isNewTab) {
      event.preventDefault()
      event.stopPropagation()
    }
    onOpen(isNewTab)
  }
  const changeIcon = (name: string | null) => {
    onIconChange(name)
    setIsMenuOpen(false)
  }
  return (
    <div ref={setNodeRef} className="rail-item" style={{ opacity: isDragging ? 0.4 : undefined }}>
      <DropIndicator visible={dropIndicatorBefore} className="top-[-3px]" />
      <ContextMenu open={isMenuOpen} onOpenChange={setIsMenuOpen}>
        <ContextMenuTrigger>
          <RailTooltip
            text={<PageName name={title} url={item.url} />}
            disabled={sidebarPreviewOpen || isDragActive}
          >
            <button
              type="button"
              className="rail-button"
              aria-label={title}
              aria-current={active ? 'page' : undefined}
              data-sidebar-section="project"
              data-tutorial={item.dataTutorial}
              onClick={open}
              onAuxClick={event => wantsNewTab(event) && open(event)}
              {...listeners}
              // Enter opens the page, so that only Space picks the button up
              onKeyDown={event => event.code === 'Space' && listeners?.onKeyDown?.(event)}
            >
              {renderIconByName(preference.iconName, { size: 20, strokeWidth: 1.5 }) ?? (
                <LineIcon icon={icon} size={20} />
              )}
            </button>
          </RailTooltip>
        </ContextMenuTrigger>
        <ContextMenuContent>
          <ContextMenuSub>
            <ContextMenuSubTrigger aria-haspopup="dialog">
              {t('navigation.changePageIcon')}
            </ContextMenuSubTrigger>
            <ContextMenuSubContent role="dialog" className="w-fit">
              <IconPicker
                selectedIcon={preference.iconName}
                onIconSelect={changeIcon}
                onIconReset={preference.iconName ? () => changeIcon(null) : undefined}
                resetAsMenuItem
                autoFocusSearch
              />
            </ContextMenuSubContent>
          </ContextMenuSub>
          {children}
          <ContextMenuSeparator />
          <ContextMenuItem variant="destructive" onClick={onHide}>
            {t('navigation.hidePage', { page: title })}
          </ContextMenuItem>
        </ContextMenuContent>
      </ContextMenu>
      <DropIndicator visible={dropIndicatorAfter} className="bottom-[-3px]" />
    </div>
  )
}

import { Menu } from '@base-ui/react/menu'
import PaintBoardIcon from '@hugeicons/core-free-icons/PaintBoardIcon'
import type { SidebarScope } from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuRadioGroup,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ListStyle } from './sidebar-section'

type ListStyleSubmenuProps = {
  readonly value: ListStyle
  readonly folderStyle: ListStyle
  readonly scope: SidebarScope
  readonly onChange: (style: ListStyle) => void
  readonly onFolderStyleChange: (style: ListStyle) => void
}

/** How much colour the rows of a section show. */
export function ListStyleSubmenu({
  value,
  folderStyle,
  scope,
  onChange,
  onFolderStyleChange,
}: ListStyleSubmenuProps) {
  const { t } = useTranslation()
  const containers = scope === 'segments' ? 'folders' : 'types'
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <LineIcon icon={PaintBoardIcon} />
        {t('sidebar.listStyle.label')}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="grid w-56 gap-2 p-2">
        <ListStyleToggle
          label={t(`sidebar.listStyle.${scope}`)}
          value={value}
          onChange={onChange}
        />
        <ListStyleToggle
          label={t(`sidebar.listStyle.${containers}`)}
          value={folderStyle}
          onChange={onFolderStyleChange}
        />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}

type ListStyleToggleProps = {
  readonly label: string
  readonly value: ListStyle
  readonly onChange: (style: ListStyle) => void
}

const styles = ['calm', 'colorful'] as const

/** Two entries of the menu that stand side by side; choosing one leaves the menu open. */
export function ListStyleToggle({ label, value, onChange }: ListStyleToggleProps) {
  const { t } = useTranslation()
  return (
    <div className="flex items-center justify-between gap-2">
      <span>{label}</span>
      <DropdownMenuRadioGroup
        aria-label={label}
        value={value}
        onValueChange={(chosen: ListStyle) => onChange(chosen)}
        className="segmented"
      >
        {styles.map(style => (
          <Menu.RadioItem
            key={style}
            value={style}
            closeOnClick={false}
            className="button button-sm segment"
          >
            {t(`sidebar.listStyle.${style}`)}
          </Menu.RadioItem>
        ))}
      </DropdownMenuRadioGroup>
    </div>
  )
}

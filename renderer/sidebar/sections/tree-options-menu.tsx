import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import ViewIcon from '@hugeicons/core-free-icons/ViewIcon'
import {
  type SidebarScope,
  type SidebarTagDisplayPreferences,
  useUpsertSidebarTagDisplayPreferences,
} from '@pages/foundation/data/preferences/sidebar-display-preferences'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuSwitchItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { RowMenuTrigger } from '../menus/row-menu-trigger'
import { SidebarTagFilterSubmenu } from '../tags/sidebar-tag-filter-submenu'
import { ListStyleSubmenu } from './list-style-submenu'

export type TreeLook = Pick<
  SidebarTagDisplayPreferences,
  'listStyle' | 'folderStyle' | 'hoverPreviewEnabled'
>

type Props = {
  readonly projectId: number
  readonly scope: SidebarScope
  readonly look: TreeLook
  /** The entries that only this tree has. */
  readonly children?: ReactNode
}

/** The menu in the header of a tree's section. */
export function TreeOptionsMenu({ projectId, scope, look, children }: Props) {
  const { t } = useTranslation()
  const { mutate } = useUpsertSidebarTagDisplayPreferences()
  const change = (changes: Partial<TreeLook>) => mutate({ projectId, scope, ...changes })
  return (
    <DropdownMenu>
      <RowMenuTrigger
        icon={MoreHorizontalIcon}
        label={t('common.shared.actionOn', {
          action: t('common.shared.moreOptions'),
          name: t(`common.${scope}`),
        })}
        tooltip={t('common.shared.moreOptions')}
      />
      <DropdownMenuContent className="w-72">
        <SidebarTagFilterSubmenu projectId={projectId} scope={scope} />
        <ListStyleSubmenu
          scope={scope}
          value={look.listStyle}
          folderStyle={look.folderStyle}
          onChange={listStyle => change({ listStyle })}
          onFolderStyleChange={folderStyle => change({ folderStyle })}
        />
        <DropdownMenuSwitchItem
          checked={look.hoverPreviewEnabled}
          onCheckedChange={hoverPreviewEnabled => change({ hoverPreviewEnabled })}
        >
          <LineIcon icon={ViewIcon} />
          {t('sidebar.tags.hoverPreview')}
        </DropdownMenuSwitchItem>
        {children}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

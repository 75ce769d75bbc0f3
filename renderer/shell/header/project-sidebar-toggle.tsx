import SidebarLeftIcon from '@hugeicons/core-free-icons/SidebarLeftIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import {
  primarySidebarStateAtom,
  sidebarWidthAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import { useAtom, useSetAtom } from 'jotai'

export function ProjectSidebarToggle() {
  const { t } = useTranslation()
  const [state, setState] = useAtom(primarySidebarStateAtom)
  const setWidth = useSetAtom(sidebarWidthAtom)
  const toggle = () => setState(state === 'open' ? 'closed' : 'open')
  useAppShortcut('sidebar.toggle', toggle)
  const label = t('navigation.toggleSidebar')
  return (
    <ContextMenu>
      <ContextMenuTrigger render={<span className="inline-flex" />}>
        <Button
          variant="icon"
          aria-label={label}
          aria-expanded={state === 'open'}
          className="shell-toggle"
          tooltip={<ShortcutTip text={label} shortcut="sidebar.toggle" />}
          tooltipPosition="bottom"
          onClick={toggle}
        >
          <HugeiconsIcon icon={SidebarLeftIcon} size={16} strokeWidth={1.5} aria-hidden="true" />
        </Button>
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={() => setWidth(null)}>
          {t('tooltips.common.resetSidebarToDefaultSize')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}

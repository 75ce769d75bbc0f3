/*
 * Renders the button that shows and hides the archive shelf, with a context menu that resets the
 * shelf's width. A click and the keyboard shortcut run the same toggle, and both menu and button
 * act only through shared atoms, which the panel reads as well.
 */
import ArchiveIcon from '@hugeicons/core-free-icons/ArchiveIcon'
import { IconAction } from '@pages/features/documents/top-bar/icon-action'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import {
  archiveShelfOpenAtom,
  archiveShelfWidthAtom,
} from '@pages/foundation/preferences/library-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePane } from '@pages/workspace/pane'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import { useAtom, useSetAtom } from 'jotai'
import { RESET } from 'jotai/utils'

export function ArchiveShelfToggle() {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useAtom(archiveShelfOpenAtom)
  // Takes the setter alone, so a change of width does not render this button again. Writing
  // `RESET` returns the atom to its initial value, so the default need not be repeated here.
  const setWidth = useSetAtom(archiveShelfWidthAtom)
  const toggle = () => setOpen(!isOpen)
  useAppShortcut('sidebar.secondary.toggle', toggle, usePane().isActive)
  const label = t('overview.toggleArchiveShelf')
  return (
    <ContextMenu>
      <ContextMenuTrigger render={<span className="inline-flex" />}>
        <IconAction
          icon={ArchiveIcon}
          aria-label={label}
          aria-expanded={isOpen}
          tooltip={<ShortcutTip text={label} shortcut="sidebar.secondary.toggle" />}
          onClick={toggle}
        />
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={() => setWidth(RESET)}>
          {t('tooltips.common.resetSidebarToDefaultSize')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}

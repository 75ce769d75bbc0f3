import SidebarRightIcon from '@hugeicons/core-free-icons/SidebarRightIcon'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePane } from '@pages/workspace/pane'
import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { ShortcutTip } from '@pages/workspace/shortcuts/shortcut-tip'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import { memo, useRef } from 'react'
import { flushSync } from 'react-dom'
import { IconAction } from '../top-bar/icon-action'
import { enterOverlay } from './inspector-side-panel'

type Props = {
  /** Whose stored width the context menu resets. */
  readonly kind: 'segment' | 'concept' | 'folder'
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/** The button of a top bar that opens and closes the side panel, with its shortcut. */
export const InspectorToggle = memo(function InspectorToggle({
  kind,
  isOpen,
  onOpenChange,
}: Props) {
  const { t } = useTranslation()
  const { setWidth } = useSidebarWidth(kind)
  const toggle = () => onOpenChange(!isOpen)
  const place = useRef<HTMLSpanElement>(null)
  const toggleByShortcut = () => {
    flushSync(toggle)
    enterOverlay(place.current?.closest('.pane, main'))
  }
  useAppShortcut('sidebar.secondary.toggle', toggleByShortcut, usePane().isActive)
  const label = t('common.editorSave.toggleInspector')
  return (
    <ContextMenu>
      <ContextMenuTrigger render={<span ref={place} className="inline-flex" />}>
        <IconAction
          icon={SidebarRightIcon}
          aria-label={label}
          data-tutorial="document-panel"
          aria-expanded={isOpen}
          tooltip={<ShortcutTip text={label} shortcut="sidebar.secondary.toggle" />}
          onClick={toggle}
        />
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onClick={() => setWidth(null)}>
          {t('tooltips.common.resetSidebarToDefaultSize')}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
})

import Settings02Icon from '@hugeicons/core-free-icons/Settings02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyntheticEvent } from 'react'
import { ConceptSidebarCustomisationPanel, type CustomisationProps } from './customisation-panel'

/** A menu would look for an entry to focus, and there is none. */
const takeFocus = (panel: HTMLElement | null) => panel?.focus()

const keepFromMenu = (event: SyntheticEvent) => event.stopPropagation()

/** A menu entry that opens the customisation panel beside its menu. */
export function SidebarDefaultsMenuEntry(props: CustomisationProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger aria-haspopup="dialog" openOnHover={false}>
        <LineIcon icon={Settings02Icon} />
        {t('sidebar.customisation.defaults')}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent hasField className="w-64 p-2.5">
        {/* biome-ignore lint/a11y/noStaticElementInteractions: a menu takes keys and clicks for a choice */}
        <div
          ref={takeFocus}
          tabIndex={-1}
          className="outline-none"
          onClick={keepFromMenu}
          onKeyDown={event => event.key !== 'Escape' && keepFromMenu(event)}
        >
          <ConceptSidebarCustomisationPanel {...props} />
        </div>
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}

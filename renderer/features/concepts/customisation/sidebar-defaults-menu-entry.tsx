import Settings02Icon from '@hugeicons/core-free-icons/Settings02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { DropdownMenuItem } from '@pages/foundation/kit/dropdown-menu'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyntheticEvent } from 'react'
import { ConceptSidebarCustomisationPanel, type CustomisationProps } from './customisation-panel'

const keepFromMenu = (event: SyntheticEvent) => event.stopPropagation()

/** A menu entry that opens the customisation panel beside its menu. */
export function SidebarDefaultsMenuEntry(props: CustomisationProps) {
  const { t } = useTranslation()
  const label = t('sidebar.customisation.defaults')
  return (
    <Popover>
      <PopoverTrigger
        nativeButton={false}
        render={<DropdownMenuItem closeOnClick={false} />}
        role="menuitem"
        // or a menu that opens with its first render gives this entry the focus, not its first one
        tabIndex={-1}
      >
        <LineIcon icon={Settings02Icon} />
        {label}
      </PopoverTrigger>
      <PopoverContent
        side="right"
        align="start"
        sideOffset={8}
        className="w-64"
        aria-label={label}
        onClick={keepFromMenu}
        onKeyDown={event => event.key !== 'Escape' && keepFromMenu(event)}
      >
        <ConceptSidebarCustomisationPanel {...props} />
      </PopoverContent>
    </Popover>
  )
}

/*
 * Renders a plus button whose menu offers a new concept or a new type. The menu creates nothing
 * itself: it calls back, and the caller decides where the new item goes. The section header uses
 * it for the top level and a type row for its own type.
 */
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import FolderAddIcon from '@hugeicons/core-free-icons/FolderAddIcon'
import PlusSignIcon from '@hugeicons/core-free-icons/PlusSignIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { RowMenuTrigger } from '../menus/row-menu-trigger'

/**
 * Neither callback gets an argument, so the caller must have bound the parent type already, as a
 * type row does with its id.
 */
type Props = { readonly onCreateConcept: () => void; readonly onCreateType: () => void }

/** Adds to a type, or to the top of the tree. */
export function TypeAddMenu({ onCreateConcept, onCreateType }: Props) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <RowMenuTrigger
        icon={PlusSignIcon}
        label={t('sidebar.items.openTypeAddMenu')}
        tooltip={t('sidebar.items.typeAddTooltip')}
      />
      <DropdownMenuContent className="w-48">
        <DropdownMenuItem onClick={onCreateConcept}>
          <LineIcon icon={CubeIcon} />
          {t('common.createConcept')}
        </DropdownMenuItem>
        <DropdownMenuItem onClick={onCreateType}>
          <LineIcon icon={FolderAddIcon} />
          {t('common.shared.createType')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

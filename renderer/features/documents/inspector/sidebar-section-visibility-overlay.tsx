import ViewOffIcon from '@hugeicons/core-free-icons/ViewOffIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'

export type SidebarSectionVisibilityOverlayProps = {
  readonly selected: boolean
  readonly onToggle: () => void
}

/** Makes a whole section the button that selects it for hiding. */
export function SidebarSectionVisibilityOverlay({
  selected,
  onToggle,
}: SidebarSectionVisibilityOverlayProps) {
  const { t } = useTranslation()
  return (
    <button type="button" className="section-cover" aria-pressed={selected} onClick={onToggle}>
      <span>
        <LineIcon icon={ViewOffIcon} />
        {t(selected ? 'sidebar.visibility.selectedToHide' : 'sidebar.visibility.pressToHide')}
      </span>
    </button>
  )
}

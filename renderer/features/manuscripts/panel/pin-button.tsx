/*
 * Renders one icon button for the manuscript panel's mode. While the mode is 'pinned' it shows a
 * cancel icon with the closing tooltip; in any other mode it shows the pin, and both states run
 * the same toggle.
 */
import Cancel01Icon from '@hugeicons/core-free-icons/Cancel01Icon'
import PinIcon from '@hugeicons/core-free-icons/PinIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useManuscriptPanelMode } from './panel-mode'

export function PinButton() {
  const { t } = useTranslation()
  const { mode, toggle } = useManuscriptPanelMode()
  const isPinned = mode === 'pinned'
  return (
    <Button
      variant="ghost"
      size="iconXs"
      tooltip={t(isPinned ? 'manuscript.panel.close' : 'manuscript.panel.pin')}
      tooltipPosition="bottom"
      onClick={toggle}
    >
      <LineIcon icon={isPinned ? Cancel01Icon : PinIcon} />
    </Button>
  )
}

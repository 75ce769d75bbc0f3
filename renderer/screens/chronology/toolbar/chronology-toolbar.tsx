import ArrowShrinkIcon from '@hugeicons/core-free-icons/ArrowShrinkIcon'
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import FitToScreenIcon from '@hugeicons/core-free-icons/FitToScreenIcon'
import FullScreenIcon from '@hugeicons/core-free-icons/FullScreenIcon'
import SearchAddIcon from '@hugeicons/core-free-icons/SearchAddIcon'
import SearchMinusIcon from '@hugeicons/core-free-icons/SearchMinusIcon'
import type { IconSvgElement } from '@hugeicons/react'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button, type ButtonProps } from '@pages/foundation/kit/button'
import { timeSystemEditorOpenAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { usePageFullscreen } from '@pages/workspace/window/fullscreen-page'
import { useSetAtom } from 'jotai'
import type { ReactNode } from 'react'
import type { TimelineScale } from '../layout/timeline-scale'
import { ZOOM_BUTTON_FACTOR } from '../view/use-pan-and-zoom'
import type { ChangeView } from '../view/use-timeline-layout'

type ChronologyToolbarProps = {
  readonly scale: TimelineScale
  readonly changeView: ChangeView
  readonly onFit: () => void
  readonly rowPicker: ReactNode
  readonly appearance: ReactNode
}

export function ChronologyToolbar({
  scale,
  changeView,
  onFit,
  rowPicker,
  appearance,
}: ChronologyToolbarProps) {
  const { t } = useTranslation()
  const setCalendarOpen = useSetAtom(timeSystemEditorOpenAtom)
  const [isFullscreen, setFullscreen] = usePageFullscreen()
  const zoomBy = (factor: number) => changeView(now => now.zoomed(factor))
  return (
    <div className="absolute bottom-4 left-1/2 z-20 flex -translate-x-1/2 divide-x divide-border rounded-full bg-popover py-1 shadow-md *:flex *:px-1">
      <fieldset aria-label={t('chronology.toolbar.navigation')}>
        <Tool
          icon={SearchMinusIcon}
          tooltip={t('common.zoomOut')}
          disabled={scale.zoom <= 1}
          onClick={() => zoomBy(1 / ZOOM_BUTTON_FACTOR)}
        />
        <Tool
          icon={SearchAddIcon}
          tooltip={t('common.zoomIn')}
          disabled={scale.zoom >= scale.maxZoom}
          onClick={() => zoomBy(ZOOM_BUTTON_FACTOR)}
        />
        <Tool
          icon={FitToScreenIcon}
          tooltip={t('chronology.toolbar.fitTimeline')}
          onClick={onFit}
        />
      </fieldset>
      <div>
        {rowPicker}
        <Tool
          icon={Calendar03Icon}
          tooltip={t('chronology.toolbar.configure')}
          onClick={() => setCalendarOpen(true)}
        />
      </div>
      <fieldset aria-label={t('chronology.toolbar.appearance')}>
        {appearance}
        <Tool
          icon={isFullscreen ? ArrowShrinkIcon : FullScreenIcon}
          tooltip={t(
            isFullscreen ? 'chronology.toolbar.exitFullscreen' : 'common.shared.openFullscreen',
          )}
          onClick={() => setFullscreen(!isFullscreen)}
        />
      </fieldset>
    </div>
  )
}

const Tool = ({ icon, ...props }: ButtonProps & { readonly icon: IconSvgElement }) => (
  <Button variant="ghost" size="icon" className="rounded-full" focusableWhenDisabled {...props}>
    <LineIcon icon={icon} />
  </Button>
)

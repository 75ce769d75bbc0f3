/*
 * Draws a zoom bar with a button for each direction and one between them that fits the view; the
 * zoom itself is left to the caller's handlers.
 */
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

type Props = {
  /** Absent at the end of the range. */
  readonly onZoomOut?: () => void
  readonly onZoomIn?: () => void
  readonly onFit: () => void
}

export function ZoomButtons({ onZoomOut, onZoomIn, onFit }: Props) {
  const { t } = useTranslation()
  // A missing handler disables its button: at the largest zoom the caller omits `onZoomIn`, and
  // "+" can't be pressed. The label names the button, as the bare sign says little to a screen
  // reader.
  const step = (sign: string, label: string, onClick?: () => void) => (
    <Button
      variant="ghost"
      size="iconXs"
      title={label}
      aria-label={label}
      disabled={!onClick}
      onClick={onClick}
    >
      {sign}
    </Button>
  )
  return (
    <div className="ms-auto flex w-fit flex-none items-center text-muted-foreground">
      {step('−', t('common.zoomOut'), onZoomOut)}
      <Button variant="ghost" size="xs" title={t('concept.voices.fitGraph')} onClick={onFit}>
        {t('concept.voices.fit')}
      </Button>
      {step('+', t('common.zoomIn'), onZoomIn)}
    </div>
  )
}

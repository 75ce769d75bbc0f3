/*
 * Draws a row's icon in the row's color, as a button that opens a color picker. The picker gets
 * the stored color unchanged, while the icon gets one fitted to the popover surface.
 */
import type { IconSvgElement } from '@hugeicons/react'
import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { ColorPicker } from '@pages/foundation/kit/color/color-picker'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * Serves both as the picker's swatches and as the colors of new rows. Counts wrap around: with six
 * colors, a count of 6 gives the first again and 7 the second.
 */
const PALETTE = ['#7AA7E6', '#E6A96B', '#66C2A5', '#9B8CE6', '#E0664C', '#5CC2C2']

/** The color of a new moon, season or era, given how many there are already. */
export const nextColor = (count: number) => PALETTE[count % PALETTE.length]!

type ColorButtonProps = {
  readonly icon: IconSvgElement
  readonly color: string | null
  /** Gets the empty text when the color is cleared. */
  readonly onChange: (color: string) => void
}

export function ColorButton({ icon, color, onChange }: ColorButtonProps) {
  const { t } = useTranslation()
  // If no color comes back for this surface, the icon is drawn in #888.
  const surface = useSurface('popover')
  return (
    <ColorPicker
      value={color}
      colors={PALETTE}
      onChange={next => onChange(next ?? '')}
      onReset={() => onChange('')}
    >
      <Button
        variant="icon"
        aria-label={t('timeSystem.eras.pickColor')}
        style={{ color: colorForSurface(color, surface) ?? '#888' }}
      >
        <LineIcon icon={icon} size={20} className="fill-current/30" />
      </Button>
    </ColorPicker>
  )
}

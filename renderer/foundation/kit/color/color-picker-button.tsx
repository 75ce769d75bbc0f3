/*
 * Shows a button with the current colour that opens a `ColorPicker`, in three forms: labelled,
 * compact or a small square. The picker calls `trigger` with the colour to show, so the swatch
 * follows a colour while it is being tried. Choosing, resetting and clearing all end in the one
 * `onChange`, where the empty text means no colour.
 */
import { normalizeHexColor } from '@themes/color/hex'
import type { PointerEvent } from 'react'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { Glyph } from '../glyph'
import type { Placement } from '../part'
import { ColorPicker } from './color-picker'
import { ColorSwatch } from './color-swatch'

interface ColorPickerButtonProps {
  value?: string | null
  ariaLabel?: string
  /** Gets the empty text when the colour is cleared. */
  onChange: (color: string) => void
  defaultColor?: string
  /** The swatch alone. */
  compact?: boolean
  pickerSide?: Placement['side']
  pickerAlign?: Placement['align']
  /** A small square for choosing a custom colour. */
  square?: boolean
  className?: string
}

/** Keeps presses from a clickable row around the button. */
const keepPress = (event: PointerEvent) => event.stopPropagation()

export function ColorPickerButton({
  value,
  ariaLabel,
  onChange,
  defaultColor = '#000000',
  compact = false,
  pickerSide = 'bottom',
  pickerAlign = 'start',
  square = false,
  className,
}: ColorPickerButtonProps) {
  const { t } = useTranslation()
  // Null when the value is missing or cannot be read as a hex colour. The clear button and the
  // square's swatch depend on this, not on the raw value.
  const chosen = normalizeHexColor(value ?? '')
  // A complete colour in every case: with no value and a default that cannot be read, it is black.
  const color = chosen ?? normalizeHexColor(defaultColor) ?? '#000000'

  // `shown` can be a colour on trial, while `chosen` changes with the value alone. A square
  // without a value therefore keeps its plus sign during a trial. In the wide form a given label
  // is visible text, so `aria-label` is left out; without one, the colour names the button.
  const trigger = (shown: string | null | undefined) =>
    square ? (
      <Button
        variant="outline"
        size="iconXs"
        tooltip={t('ui.colorPicker.custom')}
        aria-label={ariaLabel ?? chosen ?? undefined}
        className={className}
        onPointerDown={keepPress}
      >
        {chosen ? <ColorSwatch color={shown} /> : <Glyph name="plus" />}
      </Button>
    ) : (
      <Button
        variant="outline"
        size={compact ? 'iconSm' : 'sm'}
        aria-label={compact || !ariaLabel ? (ariaLabel ?? color) : undefined}
        title={color}
        className={className}
        onPointerDown={keepPress}
      >
        {!compact && (
          <>
            {ariaLabel && <span className="flex-1 text-start">{ariaLabel}</span>}
            <span aria-hidden="true" className="font-mono text-2xs font-normal">
              {shown}
            </span>
          </>
        )}
        <ColorSwatch color={shown} />
      </Button>
    )

  // Passing `onReset` makes the picker's reset report the empty text, like the clear button,
  // instead of writing the default colour into the value.
  return (
    <span className="inline-flex items-center gap-1">
      <ColorPicker
        value={value}
        defaultColor={color}
        side={pickerSide}
        align={pickerAlign}
        onChange={next => onChange(next ?? '')}
        onReset={() => onChange('')}
      >
        {trigger}
      </ColorPicker>
      {chosen && !compact && !square && (
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={t('tooltips.common.clearColor')}
          title={t('tooltips.common.clearColor')}
          onPointerDown={keepPress}
          onClick={() => onChange('')}
        >
          <Glyph name="cross" size={12} />
        </Button>
      )}
    </span>
  )
}

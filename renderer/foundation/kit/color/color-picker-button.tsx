import { normalizeHexColor } from '@themes/color/hex'
import type { PointerEvent, Ref } from 'react'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { mergeClassNames } from '../class-names'
import { Glyph } from '../glyph'
import type { Placement } from '../part'
import { ColorPicker } from './color-picker'
import { ColorSwatch } from './color-swatch'

interface ColorPickerButtonProps {
  value?: string | null
  ariaLabel?: string
  /** Gets the empty text when the colour is cleared. */
  onChange: (color: string) => void
  onPreviewChange?: (color: string) => void
  defaultColor?: string
  /** The swatch alone. */
  compact?: boolean
  fullWidth?: boolean
  pickerSide?: Placement['side']
  pickerAlign?: Placement['align']
  /** A small square that invites to choose a colour of one's own. */
  square?: boolean
  className?: string
  ref?: Ref<HTMLElement>
}

/** Rows that open when pressed must not hear of presses on the buttons standing on them. */
const keepPress = (event: PointerEvent) => event.stopPropagation()

export function ColorPickerButton({
  value,
  ariaLabel,
  onChange,
  onPreviewChange,
  defaultColor = '#000000',
  compact = false,
  fullWidth = false,
  pickerSide = 'bottom',
  pickerAlign = 'start',
  square = false,
  className,
  ref,
}: ColorPickerButtonProps) {
  const { t } = useTranslation()
  const chosen = normalizeHexColor(value ?? '')
  const color = chosen ?? normalizeHexColor(defaultColor) ?? '#000000'
  const shared = { ref, onPointerDown: keepPress }

  const trigger = (shown: string | null | undefined) =>
    square ? (
      <Button
        variant="outline"
        size="iconXs"
        tooltip={t('ui.colorPicker.custom')}
        aria-label={ariaLabel ?? chosen ?? undefined}
        className={className}
        {...shared}
      >
        {chosen ? <ColorSwatch color={shown} /> : <Glyph name="plus" />}
      </Button>
    ) : (
      <Button
        variant="outline"
        size={compact ? 'iconSm' : 'sm'}
        aria-label={compact || !ariaLabel ? (ariaLabel ?? color) : undefined}
        title={color}
        className={mergeClassNames(fullWidth && !compact && 'flex-1', className)}
        {...shared}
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

  return (
    <span
      className={mergeClassNames(
        'inline-flex items-center gap-1',
        fullWidth && !compact && 'flex w-full',
      )}
    >
      <ColorPicker
        value={value}
        defaultColor={color}
        returnsFocus
        side={pickerSide}
        align={pickerAlign}
        onChange={next => onChange(next ?? '')}
        onReset={() => onChange('')}
        onPreviewChange={onPreviewChange}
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

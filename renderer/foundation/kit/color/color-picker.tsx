/*
 * Connects a colour value to `CustomColorPopover` and fills its footer with swatches, a reset
 * button and, where the browser has one, a screen sampler. Swatches, sampled colours and applied
 * entries all pass through `choose`, which normalizes, reports, remembers and closes. Colours on
 * trial go to `onPreviewChange` instead and are not remembered. Reset goes around `choose`, so a
 * default colour does not enter the recent list.
 */
import ColorPickerIcon from '@hugeicons/core-free-icons/ColorPickerIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { normalizeHexColor } from '@themes/color/hex'
import { type ReactElement, useState } from 'react'
import { recentHighlightColorsAtom, recentTextColorsAtom } from '../../icons/recent-picks'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { useRecentList } from '../pickers/use-recent-list'
import { type ColorPopoverProps, CustomColorPopover } from './custom-color-popover'
import { MAX_RECENT_COLORS } from './preset-colors'
import { useScreenColorSampler } from './screen-color-sampler'

interface ColorPickerProps extends ColorPopoverProps {
  value?: string | null
  /** Gets no colour for no fill, and the empty text for a default that is not known. */
  onChange: (color: string | undefined) => void
  onReset?: () => void
  onPreviewChange?: (color: string) => void
  /** Called when the popover has closed, to end a preview. */
  onClose?: () => void
  /** Suggestions behind the recent colours. */
  colors?: readonly string[]
  defaultColor?: string
  /** Picks the colour behind text, with a list of recent colours of its own. */
  highlight?: boolean
  children?: ReactElement | ((color: string | null | undefined) => ReactElement)
}

export function ColorPicker({
  value,
  onChange,
  onReset,
  onPreviewChange,
  onClose,
  colors = [],
  defaultColor,
  highlight = false,
  side = 'bottom',
  align = 'start',
  portalled = true,
  children,
  ...popover
}: ColorPickerProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  // Text and highlight colours have separate lists, so picking one kind does not push out the
  // other.
  const [recent, remember] = useRecentList(
    highlight ? recentHighlightColorsAtom : recentTextColorsAtom,
    MAX_RECENT_COLORS,
  )
  const { available, sampling, sampleFailed, sampleScreen } = useScreenColorSampler()
  // Normalized so that it can be compared with the swatches and so that an unreadable value falls
  // back to `defaultColor` in the popover.
  const current = normalizeHexColor(value ?? '')
  // Recent colours come first, and the set drops suggestions that repeat them. With 3 recent
  // colours and 24 other suggestions, the row shows the 3 and the first 4 suggestions.
  const swatches = [...new Set([...recent, ...colors])].slice(0, MAX_RECENT_COLORS)

  const choose = (chosen: string | null) => {
    const color = normalizeHexColor(chosen ?? '')
    // A cancelled or failed sample arrives here as null; the value stays and the popover remains
    // open for another try.
    if (!color) return
    onChange(color)
    remember(color)
    setOpen(false)
  }
  // Typed digits have not been previewed yet, so the preview gets the final colour before it is
  // reported. `CustomColorPopover` closes after this call, so `onClose` follows `onChange` here.
  const applyCustom = (color: string) => {
    onPreviewChange?.(color)
    choose(color)
  }
  const reset = () => {
    // A caller's `onReset` replaces the report through `onChange`. Otherwise a highlight gives
    // undefined, and text gives the default, or the empty text for a default such as "red" that is
    // no hex colour.
    if (onReset) onReset()
    else onChange(highlight ? undefined : (normalizeHexColor(defaultColor ?? '') ?? ''))
    setOpen(false)
  }

  // This element is always present, and that changes how the popover closes: any close request is
  // honoured, and a press outside applies edited digits.
  const footer = (
    <>
      {swatches.length > 0 && (
        <fieldset aria-label={t('ui.colorPicker.recentColours')} className="flex gap-1">
          {swatches.map(color => (
            <button
              key={color}
              type="button"
              aria-label={color}
              title={color}
              aria-pressed={color === current}
              className="size-6 rounded-sm border border-border aria-pressed:outline-2 aria-pressed:outline-ring"
              style={{ backgroundColor: color }}
              onClick={() => choose(color)}
            />
          ))}
        </fieldset>
      )}
      <div className="flex gap-1">
        <Button variant="secondary" size="sm" className="flex-1" onClick={reset}>
          {t(highlight ? 'editor.formatting.noFill' : 'editor.formatting.backToDefault')}
        </Button>
        {available && (
          <Button
            variant="secondary"
            size="iconSm"
            aria-label={t('concept.pickColorFromScreen')}
            title={t('concept.pickColorFromScreen')}
            disabled={sampling}
            onClick={async () => choose(await sampleScreen())}
          >
            <HugeiconsIcon icon={ColorPickerIcon} size={16} aria-hidden="true" />
          </Button>
        )}
      </div>
      {sampleFailed && (
        <p role="alert" className="text-destructive text-xs">
          {t('concept.screenPickerFailed')}
        </p>
      )}
    </>
  )

  return (
    <CustomColorPopover
      {...popover}
      {...{ side, align, portalled, footer }}
      value={current ?? defaultColor}
      open={isOpen}
      onOpenChange={open => {
        setOpen(open)
        if (!open) onClose?.()
      }}
      onChange={onPreviewChange}
      onCommit={applyCustom}
    >
      {children}
    </CustomColorPopover>
  )
}

import type { ColorAction } from '@pages/foundation/icons/recent-picks'
import { CustomColorPopover } from '@pages/foundation/kit/color/custom-color-popover'
import { Glyph } from '@pages/foundation/kit/glyph'
import { useTranslation } from '@pages/foundation/texts/translate'
import { normalizeHexColor } from '@themes/color/hex'
import { type CSSProperties, useRef } from 'react'
import type { ActionSeries } from '../menu-action'
import { recentColorsWithDefaults } from './recent-colors'

type ColorMenuSectionProps = {
  readonly type: ColorAction['type']
  readonly label: string
  readonly clearLabel: string
  readonly current: string | null
  readonly recent: readonly string[]
  readonly onPick: (color: string) => void
  readonly onClear: () => void
  readonly onPreview: (color: string, series: ActionSeries) => void
  readonly onCommit: (color: string, series: ActionSeries) => void
}

/** The colours of one kind: none, those used last, and any other. */
export function ColorMenuSection({
  type,
  label,
  clearLabel,
  current,
  recent,
  onPick,
  onClear,
  onPreview,
  onCommit,
}: ColorMenuSectionProps) {
  const { t } = useTranslation()
  const series = useRef<ActionSeries>({ hasBegun: false })
  const chosen = normalizeHexColor(current ?? '')
  return (
    <fieldset className="color-menu-section" data-kind={type}>
      <legend className="menu-label">{label}</legend>
      <button
        type="button"
        className="color-menu-swatch"
        aria-label={clearLabel}
        title={clearLabel}
        aria-pressed={chosen === null}
        onClick={onClear}
      >
        {type === 'text' && 'A'}
      </button>
      {recentColorsWithDefaults(recent).map(color => (
        <button
          key={color}
          type="button"
          className="color-menu-swatch"
          aria-label={t(`editor.formatting.swatch.${type}`, { color })}
          title={color}
          aria-pressed={color === chosen}
          style={{ '--swatch': color } as CSSProperties}
          onClick={() => onPick(color)}
        >
          {type === 'text' && 'A'}
        </button>
      ))}
      <CustomColorPopover
        modal="trap-focus"
        value={chosen}
        onOpenChange={() => {
          series.current = { hasBegun: false }
        }}
        onChange={color => onPreview(color, series.current)}
        onCommit={color => onCommit(color, series.current)}
      >
        <button
          type="button"
          className="color-menu-swatch"
          aria-label={`${t('editor.formatting.moreColours')}: ${label}`}
          title={t('editor.formatting.moreColours')}
        >
          <Glyph name="plus" size={12} />
        </button>
      </CustomColorPopover>
    </fieldset>
  )
}

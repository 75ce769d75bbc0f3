/*
 * Puts a colour picker behind a toolbar button and draws a bar in the current colour on it, if
 * there is one. A falsy result of the picker is handed on as null, so callers have a single value
 * for "no colour".
 */
import type { IconSvgElement } from '@hugeicons/react'
import { ColorPicker } from '@pages/foundation/kit/color/color-picker'
import { ToolbarButton } from '../../toolbar/editor-toolbar'

type BlockColorPickerProps = {
  readonly name: string
  readonly icon: IconSvgElement
  readonly value: string | null
  readonly onChange: (color: string | null) => void
}

/** Fills a block. The button shows the colour that it has. */
export const BlockColorPicker = ({ name, icon, value, onChange }: BlockColorPickerProps) => (
  <ColorPicker
    highlight
    portalled={false}
    modal="trap-focus"
    value={value}
    onChange={color => onChange(color || null)}
  >
    <ToolbarButton icon={icon} tooltip={name} className="relative">
      {value && <span className="block-color-bar" style={{ backgroundColor: value }} />}
    </ToolbarButton>
  </ColorPicker>
)

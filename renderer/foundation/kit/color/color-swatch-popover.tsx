import { type ReactNode, useState } from 'react'
import {
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '../menus/dropdown-menu'
import type { Placement } from '../part'
import { ColorPicker } from './color-picker'
import { ColorValueSwatch } from './color-swatch'
import { PRESET_COLORS } from './preset-colors'

type ColorSwatchPopoverProps = {
  readonly value?: string | null
  readonly label: string
  readonly icon?: ReactNode
  readonly fallbackColor?: string
  readonly side?: Placement['side']
  readonly showOpacity?: boolean
  /** Gets null when the colour is cleared. */
  readonly onChange: (color: string | null) => void
  /** Called with colours that are being tried, and with null at the end. */
  readonly onPreviewChange?: (color: string | null) => void
}

/** The entry of a menu in which a colour is chosen. */
export function ColorSwatchPopover({
  value,
  label,
  icon,
  fallbackColor,
  side = 'right',
  showOpacity = false,
  onChange,
  onPreviewChange,
}: ColorSwatchPopoverProps) {
  const [isOpen, setIsOpen] = useState(false)
  const [preview, setPreview] = useState<string | null>(null)
  const show = (color: string | null) => {
    setPreview(color)
    onPreviewChange?.(color)
  }
  const close = () => {
    setIsOpen(false)
    if (preview) show(null)
  }
  return (
    <DropdownMenuSub
      open={isOpen}
      onOpenChange={(next, { reason }) => {
        if (next) return setIsOpen(true)
        // a click outside applies the colour, as in any other field
        if (preview && reason !== 'escape-key') onChange(preview)
        close()
      }}
    >
      <DropdownMenuSubTrigger aria-haspopup="dialog">
        {icon}
        <span className="flex-1">{label}</span>
        <ColorValueSwatch color={preview ?? value ?? fallbackColor} />
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent hasField side={side} className="w-60 p-2">
        <ColorPicker
          inline
          value={value}
          colors={PRESET_COLORS}
          showOpacity={showOpacity}
          onPreviewChange={show}
          onChange={color => {
            onChange(color || null)
            close()
          }}
        />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}

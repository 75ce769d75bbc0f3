import type { MouseEventHandler } from 'react'
import { readableSidebarColor } from '../../themes/page-colors'
import { Button } from '../button'
import { ColorPicker } from './color-picker'

interface ColorPickerBarProps {
  value?: string | null
  defaultColor?: string
  onChange: (color: string) => void
  onReset?: () => void
  label: string
  onMouseDown?: MouseEventHandler
}

/** A thin bar in a colour, made readable on the page; pressing it opens the picker. */
export const ColorPickerBar = ({
  value,
  defaultColor = '#808080',
  onChange,
  onReset,
  label,
  onMouseDown,
}: ColorPickerBarProps) => (
  <ColorPicker {...{ value, defaultColor, onReset }} onChange={color => onChange(color ?? '')}>
    {color => (
      <Button
        variant="ghost"
        size="iconXs"
        tooltip={label}
        className="w-4"
        onMouseDown={onMouseDown}
      >
        <span
          className="h-4 w-1 rounded-full"
          style={{
            background: readableSidebarColor(color, { sidebarBackgroundToken: '--background' }),
          }}
        />
      </Button>
    )}
  </ColorPicker>
)

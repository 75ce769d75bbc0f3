import { readableSidebarColor } from '../../themes/page-colors'
import { Button } from '../button'
import { ColorPicker } from './color-picker'

interface ColorPickerBarProps {
  value?: string | null
  defaultColor?: string
  onChange: (color: string) => void
  onReset?: () => void
  label: string
  /** The hex colour behind the bar; that of the page by default. */
  surface?: string
}

/** A thin bar in a colour, adjusted for contrast with its background. Clicking it opens the picker. */
export const ColorPickerBar = ({
  value,
  defaultColor = '#808080',
  onChange,
  onReset,
  label,
  surface,
}: ColorPickerBarProps) => (
  <ColorPicker {...{ value, defaultColor, onReset }} onChange={color => onChange(color ?? '')}>
    {color => (
      <Button variant="ghost" size="iconXs" tooltip={label} className="w-4">
        <span
          className="h-4 w-1 rounded-full"
          style={{
            background: readableSidebarColor(color, {
              sidebarBackground: surface,
              sidebarBackgroundToken: '--background',
            }),
          }}
        />
      </Button>
    )}
  </ColorPicker>
)

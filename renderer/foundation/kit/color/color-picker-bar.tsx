import { readableSidebarColor } from '../../themes/page-colors'
import { Button } from '../button'
import { ColorPicker } from './color-picker'

interface ColorPickerBarProps {
  value?: string | null
  defaultColor?: string
  onChange: (color: string) => void
  onReset?: () => void
  label: string
  /** The hex colour that the bar lies on; the page's, unless given. */
  surface?: string
}

/** A thin bar in a colour, made readable where it lies; pressing it opens the picker. */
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

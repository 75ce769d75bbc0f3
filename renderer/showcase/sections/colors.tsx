/*
 * Shows the colour pickers, a strip of theme colours and a background with the popover that
 * changes it. One colour state feeds the pickers and the swatch, so a choice made in one is seen
 * in the others. A second state holds the background setting: the popover reports partial changes,
 * change merges them, and backgroundImageStyle turns the result into the style of the layer behind
 * the popover.
 */
import { backgroundImageStyle } from '@pages/foundation/kit/background/background-image-style'
import {
  type BackgroundSetting,
  DEFAULT_BACKGROUND_SETTING,
} from '@pages/foundation/kit/background/background-setting'
import { GraphAppearancePopover } from '@pages/foundation/kit/background/graph-appearance-popover'
import { ColorPickerBar } from '@pages/foundation/kit/color/color-picker-bar'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { ColorValueSwatch } from '@pages/foundation/kit/color/color-swatch'
import { CustomColorPopover } from '@pages/foundation/kit/color/custom-color-popover'
import { useState } from 'react'
import { Specimen } from '../specimen'

/**
 * Names of CSS variables without the leading dashes; 'primary' is painted as var(--primary). The
 * 15 names fill three rows of the five-column grid.
 */
const tokens = [
  'shell-background',
  'sidebar-background',
  'background',
  'popover',
  'secondary-sidebar',
  'primary',
  'accent',
  'ring',
  'destructive',
  'highlight',
  'selection',
  'colour-1',
  'colour-2',
  'colour-3',
  'colour-4',
]
/**
 * The SVG has to be encoded because a raw # in a URL starts the fragment: fill="#7AA7E6" would cut
 * the image off there, while %237AA7E6 passes through.
 */
const sky = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 20"><rect width="40" height="20" fill="#7AA7E6"/><circle cx="30" cy="6" r="3" fill="#F5F5F5"/></svg>')}`

export function Colors() {
  // Shared by all the pickers of the first specimen. The one labelled Season writes to it but is
  // given no value, so it keeps showing how a picker looks with nothing chosen.
  const [color, setColor] = useState('#D64545')
  // Starts from the defaults and replaces just the image, so the layer has something to show
  // before the popover is used.
  const [background, setBackground] = useState<BackgroundSetting>({
    ...DEFAULT_BACKGROUND_SETTING,
    imageUrl: sky,
  })
  // A state setter replaces the whole object, so the old setting is spread first and the changed
  // fields win over it. Preview and commit both come here, which means a preview already alters
  // the state.
  const change = (next: Partial<BackgroundSetting>) => setBackground({ ...background, ...next })
  return (
    <>
      <Specimen name="Colours">
        <div className="flex items-center gap-2">
          <ColorPickerButton value={color} onChange={setColor} ariaLabel="Era" />
          <ColorPickerButton value={color} onChange={setColor} ariaLabel="Month" compact />
          <ColorPickerButton onChange={setColor} ariaLabel="Season" square />
          <ColorPickerBar value={color} onChange={setColor} label="Column colour" />
          <ColorValueSwatch color={color} />
        </div>
        <CustomColorPopover value={color} onSelect={setColor} inline />
      </Specimen>
      <Specimen name="Surfaces and colours of the theme">
        <div className="grid grid-cols-5 overflow-hidden rounded-lg border border-border">
          {tokens.map(token => (
            <span
              key={token}
              title={token}
              className="h-8"
              style={{ background: `var(--${token})` }}
            />
          ))}
        </div>
        <div className="relative grid h-24 place-items-center overflow-hidden rounded-lg border border-border">
          <div
            className="pointer-events-none absolute inset-0"
            style={backgroundImageStyle(background)}
          />
          <GraphAppearancePopover
            projectId={1}
            appearance={background}
            onPreviewChange={change}
            onCommit={change}
            renderImageSelector={() => null}
          />
        </div>
      </Specimen>
    </>
  )
}

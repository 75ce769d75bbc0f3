import { Captioned } from '@pages/foundation/kit/captioned'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { OptionSelect } from '@pages/foundation/kit/fields/option-select'
import type { ComponentProps } from 'react'
import { DEFAULT_SNIPPET_THEME, type SnippetTheme } from '../snippet-theme'

export type PanelProps = {
  readonly theme: SnippetTheme
  readonly change: (changes: Partial<SnippetTheme>) => void
  readonly projectId: number
  readonly backgroundImageUrl: string | null
}

export const SelectField = <Value extends string>(
  props: ComponentProps<typeof OptionSelect<Value>>,
) => (
  <Captioned caption={props.label}>
    <OptionSelect {...props} className="w-full" />
  </Captioned>
)

type ColorProps = Pick<PanelProps, 'theme' | 'change'> & {
  readonly label: string
  readonly field:
    | 'textColor'
    | 'backgroundColor'
    | 'gradientFrom'
    | 'gradientTo'
    | 'decorationColor'
  readonly presets: readonly string[]
}

export const ColorField = ({ theme, change, label, field, presets }: ColorProps) => (
  <Captioned caption={label}>
    <div className="flex items-center gap-2">
      <ColorPickerButton
        compact
        ariaLabel={label}
        value={theme[field]}
        onChange={color => change({ [field]: color || DEFAULT_SNIPPET_THEME[field] })}
      />
      {presets.map(color => (
        <button
          key={color}
          type="button"
          aria-label={`${label} ${color}`}
          aria-pressed={theme[field] === color}
          className="size-5 rounded-full border border-border ring-ring ring-offset-1 ring-offset-popover aria-pressed:ring-2"
          style={{ backgroundColor: color }}
          onClick={() => change({ [field]: color })}
        />
      ))}
    </div>
  </Captioned>
)

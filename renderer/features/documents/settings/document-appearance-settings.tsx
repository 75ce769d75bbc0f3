import { Button } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { colorToRgbaString } from '@pages/foundation/themes/page-colors'
import type { CSSProperties } from 'react'
import { BackgroundImageSettings } from './background-image-settings'
import type { DocumentAppearanceProps } from './document-appearance-props'
import { EditorSettingsRow, SettingsGroup } from './settings-row'

const OPACITIES = [0.1, 0.25, 0.5, 0.75, 1]
const toPercent = (fraction: number) => Math.round(fraction * 100)

/** How the page of this one document looks. */
export function DocumentAppearanceSettings(props: DocumentAppearanceProps) {
  const { t } = useTranslation()
  const { document, onChange } = props
  return (
    <SettingsGroup title={t('common.shared.appearance')}>
      <ColorRow
        label={t('topbarSettings.backgroundColor')}
        value={document.editor_background_color}
        onChange={color => onChange({ editor_background_color: color })}
      />
      {document.editor_background_color && <OpacityPresets {...props} />}
      <ColorRow
        label={t('common.shared.textColor')}
        value={document.editor_text_color}
        onChange={color => onChange({ editor_text_color: color })}
      />
      <BackgroundImageSettings {...props} />
    </SettingsGroup>
  )
}

type ColorRowProps = {
  readonly label: string
  readonly value: string | null
  readonly onChange: (color: string | null) => void
}

const ColorRow = ({ label, value, onChange }: ColorRowProps) => (
  <EditorSettingsRow label={label}>
    <ColorPickerButton
      value={value}
      square
      ariaLabel={label}
      pickerSide="left"
      onChange={color => onChange(color || null)}
    />
  </EditorSettingsRow>
)

function OpacityPresets({ document, onChange }: DocumentAppearanceProps) {
  const { t } = useTranslation()
  const { editor_background_color: color, editor_background_opacity: opacity } = document
  return (
    <EditorSettingsRow indented label={t('topbarSettings.opacity')}>
      <span className="opacity-presets">
        {OPACITIES.map(preset => (
          <Button
            key={preset}
            variant="invisible"
            aria-label={`${toPercent(preset)}%`}
            tooltip={`${toPercent(preset)}%`}
            aria-pressed={toPercent(preset) === toPercent(opacity ?? 0.25)}
            style={{ '--dot': colorToRgbaString(color ?? '', preset) } as CSSProperties}
            className="p-0"
            onClick={() => onChange({ editor_background_opacity: preset })}
          >
            <span />
          </Button>
        ))}
      </span>
    </EditorSettingsRow>
  )
}

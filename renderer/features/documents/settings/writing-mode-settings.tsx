import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { capitalized } from '@shared/utils/capitalized'
import { EditorSettingsRow, EditorSettingsSwitch, SettingsGroup } from './settings-row'
import type { PreferenceSettingsProps } from './view-settings'

/** Switches for typewriter, focus and forward-only mode. */
export function WritingModeSettings({ scope, preferences, onChange }: PreferenceSettingsProps) {
  const { t } = useTranslation()
  const modeSwitch = (mode: 'typewriterMode' | 'dimMode' | 'typewriterBlur' | 'quillwardMode') => {
    const field = `${scope}${capitalized(mode)}` as const
    return (
      <EditorSettingsSwitch
        label={t(`topbarSettings.${mode}`)}
        tooltip={t(`topbarSettings.tooltips.${mode}`)}
        isOn={preferences[field]}
        onChange={isOn => onChange({ [field]: isOn })}
      />
    )
  }
  const dimScope = `${scope}DimScope` as const
  const blurPx = `${scope}TypewriterBlurPx` as const
  return (
    <SettingsGroup>
      {modeSwitch('typewriterMode')}
      {modeSwitch('dimMode')}
      {preferences[`${scope}DimMode`] && (
        <EditorSettingsRow indented label={t('topbarSettings.dimScope')}>
          <SegmentedControl
            value={preferences[dimScope]}
            onValueChange={value => onChange({ [dimScope]: value })}
            options={(['block', 'sentence'] as const).map(value => ({
              value,
              label: t(`topbarSettings.dimScopes.${value}`),
            }))}
          />
        </EditorSettingsRow>
      )}
      {modeSwitch('typewriterBlur')}
      {preferences[`${scope}TypewriterBlur`] && (
        <div className="editor-settings-sliders ps-6">
          <RangeInput
            label={t('topbarSettings.typewriterBlurAmount')}
            value={preferences[blurPx]}
            min={0.5}
            max={8}
            step={0.5}
            suffix="px"
            onValueChange={value => onChange({ [blurPx]: value })}
          />
        </div>
      )}
      {modeSwitch('quillwardMode')}
      {scope === 'segment' && (
        <EditorSettingsSwitch
          label={t('concept.segmentVoices.focus')}
          tooltip={t('concept.segmentVoices.focusHelp')}
          isOn={preferences.segmentConversationFocus}
          onChange={segmentConversationFocus => onChange({ segmentConversationFocus })}
        />
      )}
    </SettingsGroup>
  )
}

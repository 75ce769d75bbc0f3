import { SegmentedControl } from '@pages/foundation/kit/segmented-control'
import { Switch } from '@pages/foundation/kit/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import type {
  EditorAppearanceScope,
  EditorViewPreferences,
  EditorViewSwitches,
} from '@shared/editor-view-preferences'
import { EditorSettingsRow, SettingsGroup } from './settings-row'

export type PreferenceSettingsProps = {
  readonly scope: EditorAppearanceScope
  readonly preferences: EditorViewPreferences
  readonly onChange: (change: Partial<EditorViewSwitches>) => void
}

/** What stands around the text, in all documents of a kind. */
export function ViewSettings({ scope, preferences, onChange }: PreferenceSettingsProps) {
  const { t } = useTranslation()
  const scrollbar = scope === 'segment' ? 'showSegmentScrollbar' : 'showConceptScrollbar'
  return (
    <SettingsGroup>
      <EditorSettingsRow label={t('topbarSettings.showScrollbar')}>
        <Switch
          size="sm"
          checked={preferences[scrollbar]}
          onCheckedChange={isOn => onChange({ [scrollbar]: isOn })}
        />
      </EditorSettingsRow>
      <EditorSettingsRow label={t('topbarSettings.showDocumentOutline')}>
        <Switch
          size="sm"
          checked={preferences.showDocumentOutline}
          onCheckedChange={showDocumentOutline => onChange({ showDocumentOutline })}
        />
      </EditorSettingsRow>
      <EditorSettingsRow
        label={t('topbarSettings.fixedEditorToolbar')}
        tooltip={t('topbarSettings.tooltips.fixedEditorToolbar')}
      >
        <Switch
          size="sm"
          checked={preferences.fixedEditorToolbar}
          onCheckedChange={fixedEditorToolbar => onChange({ fixedEditorToolbar })}
        />
      </EditorSettingsRow>
      {preferences.fixedEditorToolbar && (
        <>
          <EditorSettingsRow indented label={t('topbarSettings.showBubbleMenu')}>
            <Switch
              size="sm"
              checked={preferences.showBubbleMenuWithFixedToolbar}
              onCheckedChange={isOn => onChange({ showBubbleMenuWithFixedToolbar: isOn })}
            />
          </EditorSettingsRow>
          <EditorSettingsRow indented label={t('common.position')}>
            <SegmentedControl
              aria-label={t('common.position')}
              value={preferences.fixedEditorToolbarPosition}
              onValueChange={position => onChange({ fixedEditorToolbarPosition: position })}
              options={(['top', 'bottom'] as const).map(value => ({
                value,
                label: t(`topbarSettings.toolbarPosition.${value}`),
              }))}
            />
          </EditorSettingsRow>
        </>
      )}
    </SettingsGroup>
  )
}

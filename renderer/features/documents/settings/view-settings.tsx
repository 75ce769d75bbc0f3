import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import type {
  EditorAppearanceScope,
  EditorViewPreferences,
  EditorViewSwitches,
} from '@shared/preferences/editor-view-preferences'
import { EditorSettingsRow, EditorSettingsSwitch, SettingsGroup } from './settings-row'

export type PreferenceSettingsProps = {
  readonly scope: EditorAppearanceScope
  readonly preferences: EditorViewPreferences
  readonly onChange: (change: Partial<EditorViewSwitches>) => void
}

/** What stands around the text, in all documents of a kind. */
export function ViewSettings({ scope, preferences, onChange }: PreferenceSettingsProps) {
  const { t } = useTranslation()
  const scrollbar = scope === 'segment' ? 'showSegmentScrollbar' : 'showConceptScrollbar'
  const references = scope === 'segment' ? 'showSegmentReferences' : 'showConceptReferences'
  return (
    <SettingsGroup>
      <EditorSettingsSwitch
        label={t('topbarSettings.showReferences')}
        tooltip={t(`topbarSettings.tooltips.${references}`)}
        isOn={preferences[references]}
        onChange={isOn => onChange({ [references]: isOn })}
      />
      <EditorSettingsSwitch
        label={t('topbarSettings.showScrollbar')}
        isOn={preferences[scrollbar]}
        onChange={isOn => onChange({ [scrollbar]: isOn })}
      />
      <EditorSettingsSwitch
        label={t('topbarSettings.showDocumentOutline')}
        isOn={preferences.showDocumentOutline}
        onChange={showDocumentOutline => onChange({ showDocumentOutline })}
      />
      <EditorSettingsSwitch
        label={t('topbarSettings.highlightDialogue')}
        isOn={preferences.highlightDialogue}
        onChange={highlightDialogue => onChange({ highlightDialogue })}
      />
      {preferences.highlightDialogue && (
        <EditorSettingsRow indented label={t('topbarSettings.dialogueHighlightMode')}>
          <SegmentedControl
            value={preferences.dialogueHighlightMode}
            onValueChange={dialogueHighlightMode => onChange({ dialogueHighlightMode })}
            options={(['quotes', 'raya'] as const).map(value => ({
              value,
              label: t(`topbarSettings.dialogueHighlightModes.${value}`),
            }))}
          />
        </EditorSettingsRow>
      )}
      <EditorSettingsSwitch
        label={t('topbarSettings.conceptLinkSuggestions')}
        tooltip={t('topbarSettings.tooltips.conceptLinkSuggestions')}
        isOn={preferences.conceptLinkSuggestions}
        onChange={conceptLinkSuggestions => onChange({ conceptLinkSuggestions })}
      />
      <EditorSettingsSwitch
        label={t('topbarSettings.showRelationshipGraphMentions')}
        tooltip={t('topbarSettings.showRelationshipGraphMentionsTooltip')}
        isOn={preferences.showRelationshipGraphMentions}
        onChange={showRelationshipGraphMentions => onChange({ showRelationshipGraphMentions })}
      />
      <EditorSettingsSwitch
        label={t('topbarSettings.fixedEditorToolbar')}
        tooltip={t('topbarSettings.tooltips.fixedEditorToolbar')}
        isOn={preferences.fixedEditorToolbar}
        onChange={fixedEditorToolbar => onChange({ fixedEditorToolbar })}
      />
      {preferences.fixedEditorToolbar && (
        <>
          <EditorSettingsSwitch
            indented
            label={t('topbarSettings.showBubbleMenu')}
            isOn={preferences.showBubbleMenuWithFixedToolbar}
            onChange={isOn => onChange({ showBubbleMenuWithFixedToolbar: isOn })}
          />
          <EditorSettingsRow indented label={t('common.position')}>
            <SegmentedControl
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

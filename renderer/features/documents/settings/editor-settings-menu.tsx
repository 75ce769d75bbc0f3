import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo } from 'react'
import type { ImportFile } from '../import/use-document-import'
import type { DocumentAppearanceProps } from './document-appearance-props'
import { DocumentAppearanceSettings } from './document-appearance-settings'
import { type ExportAs, ExportButtons } from './export-buttons'
import { ImportButtons } from './import-buttons'
import { EditorSettingsAction, EditorSettingsSwitch, SettingsGroup } from './settings-row'
import { type PreferenceSettingsProps, ViewSettings } from './view-settings'
import { WritingModeSettings } from './writing-mode-settings'
import './settings-menu.css'

type EditorSettingsMenuProps = {
  readonly view: PreferenceSettingsProps
  readonly appearance: DocumentAppearanceProps
  readonly isReadOnly: boolean
  readonly onToggleReadOnly: () => void
  readonly onImport: ImportFile | undefined
  readonly onExport: ExportAs
  readonly onReset: () => void
}

/** Everything that can be set about an open document: how it is shown, how one writes in it, how it looks. */
export function EditorSettingsMenu({
  view,
  appearance,
  isReadOnly,
  onToggleReadOnly,
  onImport,
  onExport,
  onReset,
}: EditorSettingsMenuProps) {
  const { t } = useTranslation()
  return (
    <Popover>
      <SettingsButton />
      <PopoverContent
        align="end"
        aria-label={t('common.shared.editorSettings')}
        className="w-80 gap-0 p-0"
      >
        <ViewSettings {...view} />
        <WritingModeSettings {...view} />
        <SettingsGroup>
          <EditorSettingsSwitch
            label={t('topbarSettings.readOnly')}
            isOn={isReadOnly}
            onChange={onToggleReadOnly}
          />
        </SettingsGroup>
        <DocumentAppearanceSettings {...appearance} />
        <ImportButtons onImport={onImport} />
        <ExportButtons onExport={onExport} />
        <SettingsGroup>
          <EditorSettingsAction onClick={onReset}>
            {t('common.resetToDefaults')}
          </EditorSettingsAction>
        </SettingsGroup>
      </PopoverContent>
    </Popover>
  )
}

/** Memoized: the bar that holds it re-renders with each save. */
const SettingsButton = memo(function SettingsButton() {
  const { t } = useTranslation()
  const tooltip = t('common.shared.editorSettings')
  return (
    <PopoverTrigger
      render={<Button variant="ghost" size="iconSm" tooltip={tooltip} tooltipPosition="bottom" />}
    >
      <LineIcon icon={MoreHorizontalIcon} />
    </PopoverTrigger>
  )
})

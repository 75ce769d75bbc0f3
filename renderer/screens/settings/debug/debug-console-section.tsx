/*
 * Stacks the log console above the migration diagnostics on one settings page; each panel loads
 * its own data, so neither waits for the other.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { LogConsole } from './log-console'
import { MigrationDiagnosticsPanel } from './migration-diagnostics-panel'

export function DebugConsoleSection() {
  const { t } = useTranslation()
  return (
    <SettingsPageFrame title={t('common.debugConsole')}>
      <LogConsole />
      <MigrationDiagnosticsPanel />
    </SettingsPageFrame>
  )
}

import { useUpdateStatus } from '@pages/foundation/data/updates/updates'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { UpdatePanel } from './update-panel'
import { VersionCard } from './version-card'

export function UpdatesSection() {
  const { t } = useTranslation()
  const { data: status, error, refetch } = useUpdateStatus()
  return (
    <SettingsPageFrame title={t('settings.sections.updates')}>
      {status && (
        <div className="grid justify-items-center gap-8">
          <VersionCard version={status.currentVersion} />
          <UpdatePanel status={status} />
        </div>
      )}
      {!status && error && (
        <LoadFailure error={error} onRetry={refetch}>
          {t('updates.statusLoadFailed')}
        </LoadFailure>
      )}
    </SettingsPageFrame>
  )
}

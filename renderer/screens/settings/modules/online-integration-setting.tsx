/*
 * Draws the switch for online access next to a long explanation of it. A query supplies the state,
 * a mutation changes it, and trouble with either brings up the same alert under the row.
 */
import { useOnlineStatus, useSetOnlineEnabled } from '@pages/foundation/data/online/online-account'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { useId } from 'react'

/**
 * Endings of the text keys under `offlineReasons`, listed on screen in this order.
 */
const OFFLINE_REASONS = ['updates', 'languages', 'music', 'linkPreviews'] as const

export function OnlineIntegrationSetting() {
  const { t } = useTranslation()
  // Ties the switch to the whole explanation through `aria-describedby`, so that screen readers
  // can announce it with the switch.
  const descriptionId = useId()
  // Until this has data, the switch is drawn as off and stays locked.
  const status = useOnlineStatus()
  // A value returned by this mutation stands for a problem: the alert appears when `data` is
  // truthy and stays away when the mutation gives back nothing.
  const setEnabled = useSetOnlineEnabled()
  const title = t('online.integration.title')
  return (
    <div id={settingsItemAnchorId('online')} className="grid gap-2 py-4">
      <div className="flex items-start justify-between gap-8">
        <div>
          <h3 className="font-semibold">{title}</h3>
          <div
            id={descriptionId}
            className="grid max-w-prose gap-2 text-base text-muted-foreground"
          >
            <p>{t('online.integration.description')}</p>
            <div>
              <p>{t('online.integration.offlineIntro')}</p>
              <ul className="list-disc ps-5">
                {OFFLINE_REASONS.map(reason => (
                  <li key={reason}>{t(`online.integration.offlineReasons.${reason}`)}</li>
                ))}
              </ul>
            </div>
            <p>{t('online.integration.privacy')}</p>
          </div>
        </div>
        <Switch
          aria-label={title}
          aria-describedby={descriptionId}
          checked={status.data?.enabled ?? false}
          disabled={!status.data || setEnabled.isPending}
          onCheckedChange={isOn => setEnabled.mutate(isOn)}
        />
      </div>
      {(status.isError || setEnabled.data) && (
        <p role="alert" className="text-destructive">
          {t('online.errors.unavailable')}
        </p>
      )}
    </div>
  )
}

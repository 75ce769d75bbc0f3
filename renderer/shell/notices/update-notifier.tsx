import { useUpdateActions, useUpdateStatus } from '@pages/foundation/data/updates/updates'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { toast } from '@pages/foundation/kit/toast'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { translate, useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { useEffect, useState } from 'react'

const dismissedVersionAtom = storedAtom<string | null>('dismissedUpdateVersion', null)

/** A small card that offers a new version. It shows the status itself, so it cannot disagree with the settings. */
export function UpdateNotifier() {
  const { t } = useTranslation()
  const { data: status } = useUpdateStatus()
  const { busy, downloadUpdate, installUpdate } = useUpdateActions()
  const [dismissedVersion, setDismissedVersion] = useAtom(dismissedVersionAtom)
  const [isDismissed, setIsDismissed] = useState(false)
  useEffect(announceDownloads, [])

  const update = status?.updateAvailable
  if (!update || isDismissed || update.version === dismissedVersion) return null
  const dismiss = () => {
    setDismissedVersion(update.version)
    setIsDismissed(true)
  }
  const { isDownloading, isDownloaded } = status
  return (
    <section
      aria-label={t('updates.download.newVersionAvailable')}
      className="secondary-sidebar-surface absolute bottom-10 left-13 z-40 grid w-64 gap-2 rounded-(--radius) border border-border bg-background p-3 text-foreground shadow-lg"
    >
      <div className="flex items-center justify-between gap-2">
        <h2 className="font-semibold">{t('updates.download.newVersionAvailable')}</h2>
        <Button
          variant="ghost"
          size="iconXs"
          className="-mr-1"
          aria-label={t('common.dismiss')}
          onClick={dismiss}
        >
          <Glyph name="cross" />
        </Button>
      </div>
      <p className="line-clamp-4 text-muted-foreground">
        {t('common.shared.version')} <strong className="text-foreground">{update.version}</strong>{' '}
        {t('updates.notification.isAvailable')}
        {update.releaseNotes && ` - ${update.releaseNotes}`}
      </p>
      <Button
        disabled={busy || isDownloading}
        onClick={isDownloaded ? installUpdate : downloadUpdate}
      >
        {isDownloading && (
          <span className="size-3 rounded-full border-2 border-current border-r-transparent motion-safe:animate-spin" />
        )}
        {t(
          isDownloading
            ? 'common.shared.downloading'
            : isDownloaded
              ? 'updates.download.installUpdate'
              : 'updates.download.downloadUpdate',
        )}
      </Button>
    </section>
  )
}

const announceDownloads = () =>
  window.api.onUpdaterEvent('update-downloaded', ({ version }) =>
    toast.success(translate('updates.toast.updateDownloaded', { version })),
  )

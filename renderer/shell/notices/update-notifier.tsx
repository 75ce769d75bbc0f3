import { useUpdateActions, useUpdateStatus } from '@pages/foundation/data/updates/updates'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { toast } from '@pages/foundation/kit/popups/toast'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { translate, useTranslation } from '@pages/foundation/texts/translate'
import type { AvailableUpdate, UpdateStatus } from '@shared/updates/update-status'
import { useAtom } from 'jotai'
import { type ReactNode, useEffect } from 'react'

const dismissedVersionAtom = storedAtom<string | null>('dismissedUpdateVersion', null)

/** A small card that offers a new version. It shows the status itself, so it cannot disagree with the settings. */
export function UpdateNotifier() {
  const { data: status } = useUpdateStatus()
  useEffect(announceDownloads, [])
  if (!status) return null
  const { updateAvailable: update, failedVersion } = status
  // it can still be installed from the settings
  if (update && update.version !== failedVersion) return <Offer {...status} update={update} />
  return failedVersion && <Failure {...status} failedVersion={failedVersion} />
}

type OfferProps = UpdateStatus & { readonly update: AvailableUpdate }

function Offer({ update, isDownloading, isDownloaded }: OfferProps) {
  const { t } = useTranslation()
  const { busy, downloadUpdate, installUpdate } = useUpdateActions()
  return (
    <UpdateCard title={t('updates.download.newVersionAvailable')} subject={update.version}>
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
    </UpdateCard>
  )
}

type FailureProps = Pick<UpdateStatus, 'currentVersion'> & { readonly failedVersion: string }

function Failure({ currentVersion, failedVersion: version }: FailureProps) {
  const { t } = useTranslation()
  return (
    <UpdateCard title={t('updates.notification.didNotStart')} subject={`failed ${version}`}>
      <p className="text-muted-foreground">
        {t('updates.notification.didNotStartDescription', { version, currentVersion })}
      </p>
    </UpdateCard>
  )
}

type UpdateCardProps = {
  readonly title: string
  /** A dismissed card is hidden until this changes. */
  readonly subject: string
  readonly children: ReactNode
}

function UpdateCard({ title, subject, children }: UpdateCardProps) {
  const { t } = useTranslation()
  const [dismissed, setDismissed] = useAtom(dismissedVersionAtom)
  if (subject === dismissed) return null
  return (
    <section
      aria-label={title}
      className="secondary-sidebar-surface absolute bottom-10 left-13 z-40 grid w-64 gap-2 rounded-(--radius) border border-border bg-background p-3 text-foreground shadow-lg"
    >
      <div className="flex items-center justify-between gap-2">
        <h2 className="font-semibold">{title}</h2>
        <Button
          variant="ghost"
          size="iconXs"
          className="-mr-1"
          aria-label={t('common.dismiss')}
          onClick={() => setDismissed(subject)}
        >
          <Glyph name="cross" />
        </Button>
      </div>
      {children}
    </section>
  )
}

const announceDownloads = () =>
  window.api.onUpdaterEvent('update-downloaded', ({ version }) =>
    toast.success(translate('updates.toast.updateDownloaded', { version })),
  )

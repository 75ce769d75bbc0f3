import CheckmarkCircle02Icon from '@hugeicons/core-free-icons/CheckmarkCircle02Icon'
import Download01Icon from '@hugeicons/core-free-icons/Download01Icon'
import RefreshIcon from '@hugeicons/core-free-icons/RefreshIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useUpdateActions } from '@pages/foundation/data/updates/updates'
import { formatMediumDate } from '@pages/foundation/format/dates'
import { formatByteSize } from '@pages/foundation/format/numbers'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { AvailableUpdate, DownloadProgress, UpdateStatus } from '@shared/updates/update-status'
import { useRef } from 'react'
import { LabelledValueRow } from '../status/labelled-value-row'
import { ProgressBar } from '../status/progress-bar'

type Phase = ReturnType<typeof phaseOf>

function phaseOf(status: UpdateStatus) {
  if (status.isStoreManaged) return 'storeManaged'
  if (!status.hasFeed) return 'noFeed'
  if (status.isDownloading) return 'downloading'
  if (status.isDownloaded) return 'downloaded'
  if (status.isChecking) return 'checking'
  if (status.updateAvailable)
    return status.updateAvailable.version === status.failedVersion ? 'failed' : 'available'
  return status.checkFailure ? 'checkFailed' : 'idle'
}

export function UpdatePanel({ status }: { status: UpdateStatus }) {
  const { t } = useTranslation()
  const title = useRef<HTMLHeadingElement>(null)
  const phase = phaseOf(status)
  const { updateAvailable: update, downloadProgress: progress } = status
  return (
    <div className="grid w-full max-w-[28rem] gap-4">
      <div aria-live="polite" className="grid gap-1 text-center">
        <h2
          ref={title}
          tabIndex={-1}
          data-testid="update-phase-title"
          className="font-serif font-medium text-lg"
        >
          {t(`updates.state.${phase}.title`, { version: update?.version ?? '' })}
        </h2>
        <p className="text-balance text-muted-foreground">
          {t(`updates.state.${phase}.description`, {
            reason: status.checkFailure ?? '',
            currentVersion: status.currentVersion,
          })}
        </p>
      </div>
      {phase === 'downloading' && progress && <Progress {...progress} />}
      <Actions phase={phase} onDownload={() => title.current?.focus()} />
      {update && <Facts {...update} />}
    </div>
  )
}

function Progress({ percent, transferred, total }: DownloadProgress) {
  const { t } = useTranslation()
  return (
    <div className="grid gap-1">
      <ProgressBar value={percent} aria-label={t('common.shared.downloading')} />
      <p className="flex justify-between text-xs text-muted-foreground tabular-nums">
        <span>{Math.round(percent)}%</span>
        {t('updates.progress', {
          transferred: formatByteSize(transferred),
          total: formatByteSize(total),
        })}
      </p>
    </div>
  )
}

type ActionsProps = {
  readonly phase: Phase
  /** Also moves the focus, since the button is removed during the download. */
  readonly onDownload: () => void
}

function Actions({ phase, onDownload }: ActionsProps) {
  const { t } = useTranslation()
  const { busy, checkForUpdates, downloadUpdate, installUpdate } = useUpdateActions()
  const isChecking = phase === 'checking'
  return (
    <div className="flex justify-center gap-2 empty:hidden">
      {(phase === 'available' || phase === 'failed') && (
        <Button
          variant={phase === 'failed' ? 'outline' : 'default'}
          disabled={busy}
          onClick={() => {
            onDownload()
            downloadUpdate()
          }}
        >
          <HugeiconsIcon icon={Download01Icon} size={16} />
          {t('updates.download.downloadUpdate')}
        </Button>
      )}
      {phase === 'downloaded' && (
        <Button disabled={busy} onClick={installUpdate}>
          <HugeiconsIcon icon={CheckmarkCircle02Icon} size={16} />
          {t('updates.download.installUpdate')}
        </Button>
      )}
      {['idle', 'checkFailed', 'available', 'failed', 'checking'].includes(phase) && (
        <Button
          data-testid="check-for-updates-button"
          variant={phase === 'available' || phase === 'failed' ? 'ghost' : 'outline'}
          disabled={busy || isChecking}
          onClick={checkForUpdates}
        >
          <HugeiconsIcon
            icon={RefreshIcon}
            size={16}
            className={isChecking ? 'motion-safe:animate-spin' : undefined}
          />
          {t(isChecking ? 'updates.checking' : 'updates.checkForUpdates')}
        </Button>
      )}
    </div>
  )
}

function Facts({ size, releaseDate, releaseNotes }: AvailableUpdate) {
  const { t } = useTranslation()
  return (
    <div className="grid gap-4 border-t border-border pt-4">
      <dl className="grid grid-cols-2 gap-4">
        {size !== undefined && (
          <LabelledValueRow label={t('updates.facts.size')} value={formatByteSize(size)} />
        )}
        <LabelledValueRow
          label={t('updates.facts.released')}
          value={formatMediumDate(releaseDate)}
        />
      </dl>
      {releaseNotes && (
        <div>
          <h3 className="font-semibold">{t('updates.whatsNew')}</h3>
          <p className="whitespace-pre-line text-muted-foreground">{releaseNotes}</p>
        </div>
      )}
    </div>
  )
}

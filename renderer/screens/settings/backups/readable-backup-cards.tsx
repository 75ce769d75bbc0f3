/*
 * Draws the cards for the folder, the progress and the file formats of readable backups. They all
 * read one `status` and send each change through one `request`, without keeping a copy of their
 * own, so a switch or a path shows a new value only when a new status arrives. The facts about
 * copying join the folder card once a folder is set.
 */
import Doc01Icon from '@hugeicons/core-free-icons/Doc01Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import Txt01Icon from '@hugeicons/core-free-icons/Txt01Icon'
import type {
  ReadableBackupRequest,
  ReadableBackupStatus,
} from '@pages/foundation/data/backups/readable-backups'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingsCard } from '../frame/settings-card'
import { SettingsIcon } from '../frame/settings-icon'
import { ProgressBar } from '../status/progress-bar'
import { StatusFactsLine } from '../status/status-facts-line'

type CardProps = {
  readonly status: ReadableBackupStatus
  /**
   * Disables the controls of these cards while a request is under way, so the writer can't start a
   * second one.
   */
  readonly isBusy: boolean
  /** Resolves to whether it was done. */
  readonly request: (what: ReadableBackupRequest) => Promise<boolean>
}

/**
 * The last error is shown whether or not a folder is set, while the facts and the button for
 * copying now need one. `focusableWhenDisabled` lets the button keep the keyboard focus while its
 * own request disables it.
 */
export function ReadableFolderCard(props: CardProps) {
  const { t } = useTranslation()
  const { status, isBusy, request } = props
  return (
    <SettingsCard
      icon={<SettingsIcon icon={Folder01Icon} />}
      title={t('readableBackups.folder.title')}
      control={
        <Button
          variant="outline"
          data-testid="choose-readable-backup-folder"
          focusableWhenDisabled
          disabled={isBusy}
          onClick={() => request('choose-folder')}
        >
          {t('common.shared.chooseFolder')}
        </Button>
      }
    >
      <div className="grid gap-1">
        <p data-testid="readable-backup-folder" className="wrap-anywhere">
          {status.destinationPath ?? t('readableBackups.folder.missing')}
        </p>
        {status.lastError && (
          <p
            role="alert"
            data-testid="readable-backup-error"
            className="wrap-anywhere text-destructive"
          >
            {status.lastError}
          </p>
        )}
        {status.destinationPath && <CopyFacts {...props} />}
      </div>
    </SettingsCard>
  )
}

function CopyFacts({ status, isBusy, request }: CardProps) {
  const { t } = useTranslation()
  const { initialSyncStatus: state, lastSuccessAt, pendingCount: count } = status
  // Each entry is a text or false, and the false ones are dropped. An idle state with no
  // successful run and 3 pending files gives two facts: no run so far, and 3 pending. The middle
  // entry always gives a text, so the line is never empty.
  const facts = [
    state !== 'idle' && t(`readableBackups.status.${state}`),
    lastSuccessAt
      ? t('readableBackups.lastSuccess', { date: formatDateTime(lastSuccessAt) })
      : t('readableBackups.noSuccessfulRun'),
    count > 0 && t('readableBackups.pending', { count }),
  ].filter(fact => fact !== false)
  // Praises only a request that resolved to true. The failure text belongs to the `request` that
  // the section passes in.
  const copyNow = async () => {
    if (await request('copy-now')) toast.success(t('readableBackups.toasts.runComplete'))
  }
  // The bar shows only during the first copy, since its numbers describe that run alone.
  return (
    <div data-testid="readable-backup-status" className="grid gap-1">
      {state === 'running' && (
        <ProgressBar
          aria-label={t('readableBackups.status.running')}
          value={status.initialSyncCompleted}
          max={status.initialSyncTotal}
        />
      )}
      <StatusFactsLine
        facts={facts}
        actions={[
          {
            id: 'copy-now',
            testId: 'run-readable-backup-now',
            label: t('readableBackups.runNow'),
            disabled: isBusy,
            onClick: copyNow,
          },
        ]}
      />
    </div>
  )
}

/**
 * The name of a format serves as translation key, as key in `status.formats` and as the start of
 * the request's field: `docx` switched on sends `{ docxEnabled: true }`. All of them must agree
 * when a format is added.
 */
const FORMATS = [
  ['markdown', Txt01Icon],
  ['docx', Doc01Icon],
] as const

/**
 * Each switch sends only the field of its own format and leaves the other one out of the request.
 */
export function ReadableFormatCards({ status, isBusy, request }: CardProps) {
  const { t } = useTranslation()
  return FORMATS.map(([format, icon]) => (
    <SettingsCard
      key={format}
      icon={<SettingsIcon icon={icon} />}
      title={t(`readableBackups.formats.${format}`)}
      control={
        <Switch
          data-testid={`readable-backup-${format}`}
          aria-label={t(`readableBackups.formats.${format}`)}
          checked={status.formats[format]}
          disabled={isBusy}
          onCheckedChange={isOn => request({ [`${format}Enabled`]: isOn })}
        />
      }
    />
  ))
}

import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type SubmitEvent, useState } from 'react'
import { BackupRadioList } from './backup-radio-list'
import { SetupAlert } from './setup-alert'
import type { BackupOffer, OfferedBackup, WorkspaceEntry } from './use-workspace-entry'

type BackupOfferPageProps = {
  readonly entry: WorkspaceEntry
  readonly offer: BackupOffer
  readonly onContinue: () => void
}

/** Shown instead of the welcome page if the chosen folder has backups, but no usable workspace. */
export function BackupOfferPage({ entry, offer, onContinue }: BackupOfferPageProps) {
  const { t } = useTranslation()
  const { projectPath, reason, backups } = offer
  const [chosen, setChosen] = useState<OfferedBackup | null>(entry.backup)
  const { isBusy, restoreInPlaceError } = entry
  const workspace = projectPath?.split(/[\\/]/).at(-1)
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (!chosen) return
    if (workspace) return entry.restoreInPlace(chosen)
    entry.beginWith(chosen)
    onContinue()
  }
  return (
    <form className="contents" onSubmit={submit}>
      <h1 className="setup-title mt-5">{t('setup.foundBackups.title')}</h1>
      <div className="mt-3 mb-6 grid gap-2 text-center text-base text-pretty text-muted-foreground">
        <p>
          {workspace
            ? t('setup.foundBackups.inWorkspace', { workspace })
            : t('setup.foundBackups.inFolder')}
        </p>
        {reason && <p className="wrap-anywhere select-text">{reason}</p>}
      </div>
      <BackupRadioList backups={backups} chosen={chosen} onChoose={setChosen} />
      <p className="mt-3 text-xs text-pretty text-muted-foreground">
        {t(workspace ? 'setup.recovery.restoreDescription' : 'setup.foundBackups.newerWords')}
      </p>
      {restoreInPlaceError && <SetupAlert>{restoreInPlaceError}</SetupAlert>}
      <div className="setup-buttons">
        <Button variant="ghost" size="lg" disabled={isBusy} onClick={entry.refuseOffer}>
          {t('common.back')}
        </Button>
        <Button type="submit" size="lg" disabled={!chosen || isBusy} className="flex-1">
          {t(continueText(Boolean(workspace), isBusy))}
        </Button>
      </div>
    </form>
  )
}

function continueText(isInPlace: boolean, isBusy: boolean) {
  if (!isInPlace) return 'common.continue'
  return isBusy ? 'setup.recovery.restoring' : 'setup.recovery.restoreSelected'
}

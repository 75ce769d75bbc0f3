import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type SubmitEvent, useState } from 'react'
import { DatedRadioList } from './dated-radio-list'
import { SetupAlert } from './setup-alert'
import type { WorkspaceEntry, WorkspaceOffer } from './use-workspace-entry'

type WorkspaceOfferPageProps = {
  readonly entry: WorkspaceEntry
  readonly offer: WorkspaceOffer
}

/** Shown instead of the welcome page if the chosen folder has several workspaces. */
export function WorkspaceOfferPage({ entry, offer: { workspaces } }: WorkspaceOfferPageProps) {
  const { t } = useTranslation()
  const [latest] = workspaces.toSorted((a, b) => b.timestamp - a.timestamp)
  const [chosen, setChosen] = useState(latest ?? null)
  const { isBusy, restoreError } = entry
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (chosen) entry.restore(chosen.path)
  }
  return (
    <form className="contents" onSubmit={submit}>
      <h1 className="setup-title mt-5">{t('setup.foundWorkspaces.title')}</h1>
      <p className="mt-3 mb-6 text-center text-base text-pretty text-muted-foreground">
        {t('setup.foundWorkspaces.description')}
      </p>
      <DatedRadioList
        label={t('setup.foundWorkspaces.listLabel')}
        items={workspaces}
        chosen={chosen}
        onChoose={setChosen}
        describe={({ name, path }) => `${name} · ${path}`}
      />
      {restoreError && <SetupAlert>{restoreError}</SetupAlert>}
      <div className="setup-buttons">
        <Button variant="ghost" size="lg" disabled={isBusy} onClick={entry.refuseOffer}>
          {t('common.back')}
        </Button>
        <Button type="submit" size="lg" disabled={!chosen || isBusy} className="flex-1">
          {t('setup.foundWorkspaces.open')}
        </Button>
      </div>
    </form>
  )
}

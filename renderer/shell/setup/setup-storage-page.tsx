/*
 * Asks for the folder, sums up the names given so far and starts the creation. State and actions
 * come from the workspace entry; the only thing held here is a ref for moving the focus. Once a
 * folder is chosen, the path line and a possible sync warning appear, and the create button is
 * enabled unless the entry is busy.
 */
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef } from 'react'
import { CloudSyncFolderWarning } from './cloud-sync-folder-warning'
import { SetupAlert } from './setup-alert'
import type { WorkspaceEntry } from './use-workspace-entry'

interface SetupStoragePageProps {
  entry: WorkspaceEntry
  onBack: () => void
}

/**
 * Picked in two steps, by whether the entry holds a backup and by whether creation is running:
 * with a backup and isCreating true, the text is setup.recovery.restoring.
 */
const buttonTexts = {
  create: { idle: 'setup.storage.createWorkspace', busy: 'setup.storage.creating' },
  restore: { idle: 'setup.recovery.restoreSelected', busy: 'setup.recovery.restoring' },
} as const

export function SetupStoragePage({ entry, onBack }: SetupStoragePageProps) {
  const { t } = useTranslation()
  const { workspaceName, authorName, folderPath, isBusy, isCreating, createError } = entry
  const createButton = useRef<HTMLButtonElement>(null)

  // The folder was the last question: Enter now makes the workspace.
  useEffect(() => {
    // Effects run after the DOM update, when the button is no longer disabled for want of a folder
    // and can take the focus. Returning to this page with a folder already set also lands here,
    // over the autoFocus of the folder button.
    if (folderPath) createButton.current?.focus()
  }, [folderPath])

  // The create button's label follows isCreating but its disabling follows isBusy, so another
  // running task blocks it without claiming a creation. While creating, it stays focusable
  // although disabled, so that keyboard focus is not lost.
  return (
    <>
      <h1 className="setup-title mt-5">{t('setup.storage.title')}</h1>
      <p className="mt-2 text-center text-base text-balance text-muted-foreground">
        {t('setup.storage.subtitle')}
      </p>
      <div className="grainy-bg mt-5 rounded-lg bg-muted px-5 py-3">
        <p className="font-serif text-lg font-medium wrap-anywhere">{workspaceName}</p>
        <p className="text-muted-foreground wrap-anywhere">
          {t('setup.storage.author')}: {authorName}
        </p>
      </div>
      <div className="mt-5 grid grid-cols-1 gap-1.5">
        <p id="setup-folder-label" className="font-semibold">
          {t('setup.storage.folderLabel')}
        </p>
        <Button
          variant="outline"
          autoFocus
          focusableWhenDisabled
          disabled={isBusy}
          aria-describedby="setup-folder-label"
          className="justify-start font-normal"
          onClick={entry.chooseFolder}
        >
          <HugeiconsIcon icon={Folder01Icon} size={16} aria-hidden="true" className="flex-none" />
          <span className={folderPath ? 'truncate font-mono text-xs leading-5' : 'leading-5'}>
            {folderPath || t('setup.storage.chooseFolder')}
          </span>
        </Button>
        <p className="text-xs text-muted-foreground">{t('setup.storage.folderHint')}</p>
        <CloudSyncFolderWarning folderPath={folderPath} />
      </div>
      {folderPath && (
        <p className="mt-4 text-xs text-muted-foreground">
          {t('setup.storage.willCreateAt')}
          <span className="block font-mono wrap-anywhere text-foreground">
            {folderPath}/{workspaceName}
          </span>
        </p>
      )}
      {createError && <SetupAlert>{createError}</SetupAlert>}
      <div className="setup-buttons">
        <Button variant="ghost" size="lg" disabled={isBusy} onClick={onBack}>
          {t('common.back')}
        </Button>
        <Button
          ref={createButton}
          size="lg"
          focusableWhenDisabled={isCreating}
          disabled={!folderPath || isBusy}
          className="flex-1"
          onClick={entry.create}
        >
          {t(buttonTexts[entry.backup ? 'restore' : 'create'][isCreating ? 'busy' : 'idle'])}
        </Button>
      </div>
    </>
  )
}

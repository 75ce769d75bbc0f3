/*
 * Draws the setup window and decides which page is in it. Page 0 shows an offer if the workspace
 * entry has one, otherwise the recovery page if a recovery is known, otherwise the welcome page;
 * page 1 asks for the names and page 2 for the folder. One workspace entry is made here and passed
 * to the pages, so what is typed on one is there on the next.
 */
import { PageSlide } from '@pages/foundation/kit/page-slide'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AppMark } from '@pages/foundation/themes/app-mark'
import { CloudCover } from '@pages/foundation/themes/cloud-cover'
import { systemPrefersDarkAtom } from '@pages/foundation/themes/system-prefers-dark'
import { resolveAppearanceMode } from '@themes/theme/appearance'
import { useAtomValue } from 'jotai'
import { MotionConfig } from 'motion/react'
import { useState } from 'react'
import { BackupOfferPage } from './backup-offer-page'
import { FolderPathDialog } from './folder-path-dialog'
import { RecoveryPage } from './recovery-page'
import './setup.css'
import { SetupDetailsPage } from './setup-details-page'
import { SetupStoragePage } from './setup-storage-page'
import { SetupWelcomePage } from './setup-welcome-page'
import { useAppearanceSelection } from './use-appearance-selection'
import { useStartupRecovery } from './use-startup-recovery'
import { useWorkspaceEntry } from './use-workspace-entry'
import { WorkspaceOfferPage } from './workspace-offer-page'

/**
 * The const assertion keeps the easing as a tuple of four numbers, the form a cubic Bézier curve
 * needs, instead of a plain number array.
 */
const slide = {
  x: { duration: 0.25, ease: [0.23, 1, 0.32, 1] },
  opacity: { duration: 0.2 },
} as const

/** The window of the first run, and of a workspace that does not open: three short pages to a workspace. */
export function SetupApp() {
  const { t } = useTranslation()
  const [page, setPage] = useState(0)
  const [direction, setDirection] = useState<1 | -1>(1)
  const entry = useWorkspaceEntry()
  // While this is pending, page 0 stays empty unless there is an offer, so that the welcome page
  // does not flash up before the recovery page. If the query fails, the welcome page is shown.
  const { data: recovery, isPending } = useStartupRecovery()

  // Returns a handler rather than moving at once. Errors are cleared so that they don't follow the
  // user to another page, and the direction comes from comparing with the current page: from 1 to
  // 2 gives 1, from 2 back to 1 gives -1.
  const goTo = (next: number) => () => {
    entry.forgetErrors()
    setDirection(next > page ? 1 : -1)
    setPage(next)
  }

  return (
    <MotionConfig reducedMotion="user">
      <div className="setup-window">
        <Sky />
        {entry.folderQuestion && <FolderPathDialog {...entry.folderQuestion} />}
        <nav aria-label={t('setup.window')} className="absolute inset-x-0 top-0 h-12" />
        <div className="setup-scroller">
          <main className="setup-panel">
            <AppMark className="mx-auto size-18 flex-none" />
            <PageSlide page={page} direction={direction} transition={slide} className="setup-page">
              {page === 0 && entry.offer && 'workspaces' in entry.offer && (
                <WorkspaceOfferPage entry={entry} offer={entry.offer} />
              )}
              {page === 0 && entry.offer && 'backups' in entry.offer && (
                <BackupOfferPage entry={entry} offer={entry.offer} onContinue={goTo(1)} />
              )}
              {page === 0 && !entry.offer && recovery && (
                <RecoveryPage {...recovery} entry={entry} onNewWorkspace={goTo(1)} />
              )}
              {page === 0 && !entry.offer && !recovery && !isPending && (
                <SetupWelcomePage entry={entry} onContinue={goTo(1)} />
              )}
              {page === 1 && (
                <SetupDetailsPage entry={entry} onBack={goTo(0)} onContinue={goTo(2)} />
              )}
              {page === 2 && <SetupStoragePage entry={entry} onBack={goTo(1)} />}
            </PageSlide>
          </main>
        </div>
      </div>
    </MotionConfig>
  )
}

function Sky() {
  const { mode } = useAppearanceSelection()
  // Reading the system preference through its atom redraws the sky whenever that atom changes
  // while setup is open.
  const isDark = resolveAppearanceMode(mode, useAtomValue(systemPrefersDarkAtom)) === 'dark'
  return (
    <div className="absolute inset-0">
      <CloudCover fill palette={isDark ? 'rose' : 'theme'} />
    </div>
  )
}

import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { workspaceKeys } from '@pages/foundation/data/workspace/workspace-keys'
import { focusPage } from '@pages/foundation/kit/focus/steady-focus'
import { Toaster } from '@pages/foundation/kit/popups/toast'
import {
  globalSearchOpenAtom,
  selectedFontAtom,
  selectedTitleFontAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useShownTheme } from '@pages/workspace/appearance/use-selected-theme'
import { pageAt } from '@pages/workspace/pages/page-at'
import { useAppShortcut } from '@pages/workspace/shortcuts/use-app-shortcut'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Outlet, useLocation } from '@tanstack/react-router'
import { useAtom, useAtomValue } from 'jotai'
import { Suspense, useEffect, useState } from 'react'
import { CloseGuardCopySync } from './listeners/close-guard-copy-sync'
import { CustomFontFaces, CustomThemeStyles } from './listeners/custom-styles'
import { OnlineActivityListener } from './listeners/online-activity-listener'
import { OwnChangeListener } from './listeners/own-change-listener'
import { RemovalOffers } from './listeners/removal-offers'
import {
  PreparedSnapshotAdopter,
  SyncChooseDialogHost,
  SyncStatusListener,
} from './listeners/sync-listeners'
import { ThemeApplier } from './listeners/theme-applier'
import { UnreadProject } from './unread-project'
import { useOpenProject } from './use-open-project'
import {
  ConnectivityStatus,
  GlobalSearchPalette,
  NoProjectLanding,
  ProjectWorkspace,
  Tutorial,
  UpdateNotifier,
  WorkspaceNotices,
} from './window-parts'
import './shell.css'

/** Decides what the window shows: the tutorial, the page for a first book, or the open book. */
export function RootLayout() {
  const tutorial = useTutorial()
  return (
    <div className="flex h-full flex-col">
      <CustomThemeStyles />
      <CustomFontFaces />
      <ThemeApplier />
      <CloseGuardCopySync />
      <OnlineActivityListener />
      <OwnChangeListener />
      <SyncStatusListener />
      <PreparedSnapshotAdopter />
      <SyncChooseDialogHost />
      <ToastHost />
      <RemovalOffers />
      {tutorial.isCompleted && <WorkspaceOrLanding />}
      {tutorial.isWanted && (
        <Suspense fallback={null}>
          <Tutorial onComplete={tutorial.complete} />
        </Suspense>
      )}
    </div>
  )
}

const startTour = async () =>
  (await import('@pages/features/tour/tutorial-tour')).startTutorialTour()

/** Also remembered here: if it can't be stored, the tutorial must still end. */
function useTutorial() {
  const client = useQueryClient()
  const [isDone, setIsDone] = useState(false)
  const { data, isPending } = useQuery({
    queryKey: workspaceKeys.tutorial(),
    queryFn: () => window.api.getTutorialCompleted(),
  })
  const { mutate } = useMutation({
    mutationKey: ['setTutorialCompleted'],
    mutationFn: () => window.api.setTutorialCompleted(true),
    onSettled: () => refreshAfter(client, 'tutorialCompleted'),
  })
  const isWanted = data === false && !isDone
  return {
    isWanted,
    isCompleted: !isPending && !isWanted,
    complete: () => {
      setIsDone(true)
      mutate()
      void startTour()
    },
  }
}

function WorkspaceOrLanding() {
  const project = useOpenProject()
  const needsNoProject = useLocation({
    select: ({ pathname }) => Boolean(pageAt(pathname)?.page.needsNoProject),
  })
  if (project.state === 'opening') return null
  const isLanding = project.state === 'none' && !needsNoProject
  return (
    <>
      <SkipLink />
      {isLanding ? (
        <main tabIndex={-1} className="relative min-h-0 flex-1 bg-background text-foreground">
          <Suspense fallback={null}>
            {project.failure ? (
              <UnreadProject {...project.failure} />
            ) : (
              <NoProjectLanding sync={<ConnectivityStatus />} />
            )}
          </Suspense>
          <div className="absolute bottom-4 left-4">
            <Suspense fallback={null}>
              <WorkspaceNotices place="corner" />
            </Suspense>
          </div>
        </main>
      ) : (
        <Suspense fallback={null}>
          <ProjectWorkspace key={project.uuid ?? 'none'}>
            <Outlet />
          </ProjectWorkspace>
        </Suspense>
      )}
      <PaletteHost />
      <Suspense fallback={null}>
        <UpdateNotifier />
      </Suspense>
    </>
  )
}

/** The palette is mounted on its first use, and then stays to keep what was typed. Its script is preloaded. */
function PaletteHost() {
  const [isOpen, setOpen] = useAtom(globalSearchOpenAtom)
  const [isWanted, setIsWanted] = useState(isOpen)
  useAppShortcut('search.open', () => {
    // until the dialog has the focus, the letters would go into the text below
    if (!isOpen) void typeMeanwhile(() => setOpen(true))
  })
  useEffect(() => {
    const idle = requestIdleCallback(GlobalSearchPalette.preload)
    return () => cancelIdleCallback(idle)
  }, [])
  if (isOpen && !isWanted) setIsWanted(true)
  return (
    isWanted && (
      <Suspense>
        <GlobalSearchPalette />
      </Suspense>
    )
  )
}

function SkipLink() {
  const { t } = useTranslation()
  return (
    <button type="button" className="skip-link" onClick={focusPage}>
      {t('navigation.skipToContent')}
    </button>
  )
}

/** Toasts are rendered outside of the layout, so they need the attributes that the document's styles depend on. */
function ToastHost() {
  return (
    <Toaster
      data-theme={useShownTheme()}
      data-font={useAtomValue(selectedFontAtom)}
      data-title-font={useAtomValue(selectedTitleFontAtom)}
    />
  )
}

import '@pages/foundation/data/window-api'
import '@pages/foundation/styles/pages.css'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { keepUndoInTextAreas } from '@pages/foundation/kit/fields/undo-in-text-areas'
import { keepDisabledFocus } from '@pages/foundation/kit/focus/keep-disabled-focus'
import { keepFocusSteady } from '@pages/foundation/kit/focus/steady-focus'
import { markBrokenImages } from '@pages/foundation/kit/pictures/broken-images'
import { reportRemovedUnderPointer } from '@pages/foundation/kit/pointer/removed-under-pointer'
import { refuseStrayClicks } from '@pages/foundation/kit/pointer/stray-click'
import { TooltipProvider } from '@pages/foundation/kit/popups/tooltip'
import {
  selectedScaleAtom,
  selectedTextScaleAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { savePastedText } from '@pages/foundation/saves/save-pasted-text'
import { guardUnsavedText } from '@pages/foundation/saves/unload-guard'
import {
  beforeDatabaseReplacement,
  waitForEditorSaves,
} from '@pages/foundation/saves/wait-for-saves'
import { whenWorkFinished } from '@pages/foundation/saves/work-under-way'
import { applyStoredThemeAttributes } from '@pages/foundation/themes/stored-theme'
import { applyTextScale } from '@pages/workspace/settings/scales'
import { noteTabDocuments } from '@pages/workspace/tabs/replaced-documents'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { HOME_PATH } from '@pages/workspace/tabs/workspace-tab'
import { storeDraftsBeforeRestart } from '@pages/workspace/typing/stored-drafts'
import { storeTyping } from '@pages/workspace/typing/stored-typing'
import { whenTypingTaken } from '@pages/workspace/typing/typed-ahead'
import { QueryClientProvider } from '@tanstack/react-query'
import { RouterProvider } from '@tanstack/react-router'
import { getDefaultStore } from 'jotai'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { createPageRouter } from '../routes/router'
import { followTabLocation } from '../tabs/follow-location'
import { resumeWritingAtStart } from '../tabs/use-resume-writing'
import { askForFirstScreen } from './first-requests'
import { settleInterfaceLanguage } from './interface-language'
import { markStartup, timedStep } from './startup-log'

/** Takes the page of the main window from an empty document to its first painted frame. */
export async function startRenderer(): Promise<void> {
  const element = document.getElementById('root')
  if (!element || element.hasChildNodes()) return
  const store = getDefaultStore()
  const queryClient = createQueryClient()
  resumeWritingAtStart(store)
  askForFirstScreen(queryClient, store)
  guardUnsavedText()
  savePastedText()
  keepDisabledFocus(document.body)
  refuseStrayClicks()
  keepFocusSteady()
  reportRemovedUnderPointer()
  markBrokenImages()
  keepUndoInTextAreas()
  window.api.setFlushPendingEditorSavesHandler(async () => {
    // if that takes long, the main process asks the writer
    await whenWorkFinished()
    await whenTypingTaken()
    storeDraftsBeforeRestart()
    const result = await waitForEditorSaves()
    // a program that starts itself again ends without a "pagehide"
    storeTyping()
    return result
  })
  beforeDatabaseReplacement(() => noteTabDocuments(store))
  applyStoredThemeAttributes()

  const root = await timedStep('Create component root', () => createRoot(element))
  await settleInterfaceLanguage()
  applyStoredScales(store)

  const router = createPageRouter(store.get(activeTabAtom)?.url ?? HOME_PATH)
  followTabLocation(router, store)
  await timedStep('Submit first render', () =>
    root.render(
      <StrictMode>
        <QueryClientProvider client={queryClient}>
          <TooltipProvider delay={0}>
            <RouterProvider router={router} />
          </TooltipProvider>
        </QueryClientProvider>
      </StrictMode>,
    ),
  )
  requestAnimationFrame(() => {
    markStartup('First animation frame')
    requestAnimationFrame(() => {
      markStartup('First painted frame')
      // Only the list of the writer's fonts; a font itself loads when text is set in it.
      void import('@pages/foundation/styles/writing-fonts.css')
    })
  })
}

function applyStoredScales(store: ReturnType<typeof getDefaultStore>) {
  const start = performance.now()
  window.api
    .setAppZoom(store.get(selectedScaleAtom))
    .then(() => markStartup('Apply app zoom', start))
    .catch(() => markStartup('Apply app zoom failed', start))
  applyTextScale(store.get(selectedTextScaleAtom))
}

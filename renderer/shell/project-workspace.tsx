import { DndContext, useSensor, useSensors } from '@dnd-kit/core'
import { ManuscriptPanelSlot } from '@pages/features/manuscripts/panel/manuscript-panel-slot'
import { CaretKeepingSensor } from '@pages/foundation/kit/drag/caret-keeping-sensor'
import { QuickKeySensor } from '@pages/foundation/kit/drag/quick-key-sensor'
import { SCROLL_AT_EDGE } from '@pages/foundation/kit/drag/scroll-at-edge'
import { useDragSpeech } from '@pages/foundation/kit/drag/use-drag-speech'
import { ConfirmHost } from '@pages/foundation/kit/popups/confirm'
import { primarySidebarStateAtom } from '@pages/foundation/preferences/interface-preferences'
import { Sidebar } from '@pages/sidebar/sidebar'
import {
  findWorkspaceDropTarget,
  workspaceKeyboardCoordinates,
} from '@pages/sidebar/tree/drag/drop-targets'
import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { useStoredDrafts } from '@pages/workspace/typing/stored-drafts'
import { useAtomValue } from 'jotai'
import type { CSSProperties, ReactNode } from 'react'
import { AppFooter } from './footer/app-footer'
import { ProjectMusicPlayback } from './footer/project-music'
import { WorkspaceHeader } from './header/workspace-header'
import { PagePresenceReporter } from './listeners/page-presence-reporter'
import { UnusedFileDrops } from './listeners/unused-file-drops'
import { PartBoundary } from './part-boundary'
import { SavesHeldCover } from './saves-held-cover'
import { usePageTitle } from './tabs/use-page-title'
import { useSidebarAutoClose } from './use-sidebar-auto-close'

/** Constant, since a new object would rerender everything draggable. */
const POINTER = { activationConstraint: { distance: 6 } }
const KEYBOARD = { coordinateGetter: workspaceKeyboardCoordinates }

/**
 * The window's layout: header, rail and sidebar, one or two pages, and footer. The header follows
 * `--sidebar-width`, which the sidebar may change on `.shell` while it is dragged.
 */
export function ProjectWorkspace({ children }: { readonly children: ReactNode }) {
  const isOpen = useAtomValue(primarySidebarStateAtom) === 'open'
  const { width } = useSidebarWidth('primary')
  useSidebarAutoClose()
  useStoredDrafts()
  const sensors = useSensors(
    useSensor(CaretKeepingSensor, POINTER),
    useSensor(QuickKeySensor, KEYBOARD),
  )
  return (
    <DndContext
      sensors={sensors}
      autoScroll={SCROLL_AT_EDGE}
      collisionDetection={findWorkspaceDropTarget}
      accessibility={useDragSpeech()}
    >
      <SavesHeldCover>
        <div
          className="shell grainy-bg"
          data-sidebar={isOpen ? 'open' : 'closed'}
          style={{ '--sidebar-width': `${isOpen ? width : 0}px` } as CSSProperties}
        >
          <WorkspaceHeader />
          <div className="shell-body">
            <PartBoundary>
              <Sidebar />
            </PartBoundary>
            <PartBoundary>
              <ManuscriptPanelSlot />
            </PartBoundary>
            <MainContent>{children}</MainContent>
          </div>
          <AppFooter />
        </div>
      </SavesHeldCover>
      <ConfirmHost />
      <ProjectMusicPlayback />
      <PagePresenceReporter />
      <UnusedFileDrops />
    </DndContext>
  )
}

/** Focuses an opened page without a text, so that screen readers announce its name. */
function MainContent({ children }: { readonly children: ReactNode }) {
  const tab = useAtomValue(activeTabAtom)
  const { title } = usePageTitle(tab?.url ?? '', tab?.name ?? '')
  return (
    <main tabIndex={-1} aria-label={title} className="shell-main">
      {children}
    </main>
  )
}

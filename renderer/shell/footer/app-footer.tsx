/*
 * Puts together the footer from the notices, the writing status, the editor controls, the music
 * and the project services. The open project and the current path decide which controls appear:
 * those tied to a project need an open one, and the zoom needs a document. Zen mode replaces the
 * whole bar with error notices in a corner.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { isDocumentPath, parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { WorkspaceNotices } from '../notices/workspace-notices'
import { DailyGoalStatus } from './daily-goal-status'
import { EditorAppearanceMenu } from './editor-appearance-menu'
import { EditorZoomControl } from './editor-zoom-control'
import { ProjectMusicBar } from './project-music'
import { ProjectServicesControl } from './project-services-control'
import { SpellcheckControl } from './spellcheck-control'
import { StatusBar } from './status-bar'
import { WritingSessionStatus } from './writing-session-status'

/**
 * The footer of the window. Zen mode hides it, and shows only errors such as text that could not be
 * saved.
 */
export function AppFooter() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const isZen = useIsZenShown()
  // Selecting a boolean means that a move between two pages of the same kind doesn't render the
  // footer again for this value. The result also picks the scope of the appearance menu: 'concept'
  // here, 'segment' everywhere else.
  const isConcept = useLocation({
    select: ({ pathname }) => parseEntityPath(pathname)?.type === 'concept',
  })
  const isDocument = useLocation({ select: ({ pathname }) => isDocumentPath(pathname) })
  // Has to stay below the hooks, which must run in the same order on every render.
  if (isZen) {
    return (
      <div className="fixed bottom-4 left-4 z-60">
        <WorkspaceNotices place="corner" errorsOnly />
      </div>
    )
  }
  // The project services are keyed by project, so switching projects mounts them anew and no local
  // state carries over. Project ids are compared with null, so an id of 0 would still count as
  // open.
  return (
    <footer>
      <StatusBar data-bar="" role="group" aria-label={t('footer.appStatusLabel')}>
        <div className="status-side">
          <WorkspaceNotices place="bar" />
          {projectId !== null && <WritingSessionStatus projectId={projectId} />}
          {projectId !== null && <DailyGoalStatus projectId={projectId} />}
          <SpellcheckControl />
          <EditorAppearanceMenu scope={isConcept ? 'concept' : 'segment'} />
          {isDocument && <EditorZoomControl />}
        </div>
        <ProjectMusicBar />
        {projectId !== null && <ProjectServicesControl key={projectId} projectId={projectId} />}
      </StatusBar>
    </footer>
  )
}

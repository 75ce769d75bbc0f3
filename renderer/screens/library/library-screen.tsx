/*
 * Shows the books of the workspace under a top bar, either as a grid of cards or as shelves inside
 * a canvas, depending on a view preference kept in a jotai atom. The screen holds the one piece of
 * state that bar and canvas share, the target for an image to add: the bar's button sets it, and
 * the canvas gets it together with its setter. Each view loads the active projects through hooks
 * and chooses between books, placeholder and failure message by itself. The top bar and the
 * archive panel therefore render whatever the state of those queries.
 */
import { useLibraryOrganization } from '@pages/foundation/data/library/library-organization'
import { useActiveProjects } from '@pages/foundation/data/library/project-lists'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { greetingParts } from '@pages/foundation/format/greeting'
import { ProjectLibrarySkeleton } from '@pages/foundation/kit/loading/project-library-skeleton'
import { libraryViewAtom } from '@pages/foundation/preferences/library-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useOpenProject } from './actions/use-open-project'
import { ArchiveShelfPanel } from './archive/archive-shelf-panel'
import { OverviewBackdrop } from './background/overview-backdrop'
import type { AddImageTarget } from './canvas/add-image-target'
import { LibraryCanvas } from './canvas/library-canvas'
import { ProjectGroupsGrid } from './cards/project-groups-grid'
import { LibraryTopBar } from './library-top-bar'
import { useProjectRecencyGroups } from './recency-groups'
import { LibraryBookshelf } from './shelves/library-bookshelf'

/**
 * Both views use the same inset, so the greeting keeps its place when the view changes. With
 * `box-content` this padding is added outside `max-w`, and the books get the full maximum width.
 */
const PAGE_INSET = 'px-12 pt-9 pb-16'

/** All books of the workspace. The program opens on it. */
export function OverviewRouteComponent() {
  // Only read here. The top bar writes the same atom, so a switch made there swaps the view
  // without a prop between them.
  const view = useAtomValue(libraryViewAtom)
  const projectId = useOpenProjectId()
  // Kept above the canvas because the button that sets it sits in the bar, a sibling of the
  // canvas. Null means that no target is set.
  const [addImageTarget, setAddImageTarget] = useState<AddImageTarget | null>(null)
  return (
    <section className="relative flex size-full overflow-hidden bg-background">
      <div className="flex min-w-0 flex-1 flex-col">
        <LibraryTopBar onAddImage={() => setAddImageTarget({ kind: 'viewport' })} />
        <div className="relative isolate min-h-0 flex-1 overflow-hidden bg-background">
          <OverviewBackdrop />
          <div className="relative h-full overflow-x-hidden overflow-y-auto">
            {view === 'classic' ? (
              <ClassicView />
            ) : (
              <LibraryCanvas
                projectId={projectId}
                addImageTarget={addImageTarget}
                onAddImageTargetChange={setAddImageTarget}
              >
                <BookshelfView openProjectId={projectId} />
              </LibraryCanvas>
            )}
          </div>
        </div>
      </div>
      <ArchiveShelfPanel />
    </section>
  )
}

/**
 * Needs two queries, and draws the shelf only when both have data. If one has failed while the
 * other is still loading, the failure is shown at once instead of the skeleton.
 */
function BookshelfView({ openProjectId }: { readonly openProjectId: number | null }) {
  const projects = useActiveProjects()
  const organization = useLibraryOrganization()
  const openProject = useOpenProject()
  // Finds the first query with an error and no data. An error beside data that is already there
  // doesn't count, so the books stay visible. When both have failed, the projects come first in
  // the array, and only they are reported and retried.
  const failed = [projects, organization].find(({ data, error }) => !data && error)
  return (
    <div className={`mx-auto box-content max-w-4xl ${PAGE_INSET}`}>
      <Greeting />
      {projects.data && organization.data ? (
        <LibraryBookshelf
          projects={projects.data}
          organization={organization.data}
          openProjectId={openProjectId}
          onOpen={openProject}
        />
      ) : (
        <div className="pointer-events-auto">
          {failed ? (
            <LoadFailure error={failed.error} onRetry={failed.refetch} />
          ) : (
            <ProjectLibrarySkeleton view="bookshelf" />
          )}
        </div>
      )}
    </div>
  )
}

/**
 * Needs no organization of shelves, so the projects query alone decides what is shown.
 */
function ClassicView() {
  const { data: projects, isPending, error, refetch } = useActiveProjects()
  // Called before the list is known, with undefined, because a hook can't be put behind a
  // condition. The groups are used only once `projects` is there.
  const groups = useProjectRecencyGroups(projects)
  const openProject = useOpenProject()
  return (
    <div className={`mx-auto box-content max-w-[98rem] ${PAGE_INSET}`}>
      <Greeting />
      {isPending && <ProjectLibrarySkeleton view="classic" />}
      {projects && (
        <ProjectGroupsGrid groups={groups} cardsInRow={5} onProjectClick={openProject} />
      )}
      {!projects && error && <LoadFailure error={error} onRetry={refetch} />}
    </div>
  )
}

function Greeting() {
  const { t } = useTranslation()
  const { data: setup } = useSetupRecord()
  // The name is undefined until the setup record is there. The sentence comes in three parts so
  // that the middle one can be muted, wherever a language puts it.
  const { before, user, after } = greetingParts(setup?.name, t)
  return (
    <h1
      data-canvas-anchor="top"
      className="mb-9 text-center font-serif text-2xl font-medium tracking-tight text-balance"
    >
      {before}
      <span className="text-muted-foreground">{user}</span>
      {after}
    </h1>
  )
}

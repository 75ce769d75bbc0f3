/*
 * Loads the open project and its outline and shows them as a graph under a top bar with a search.
 * The skeleton, the failure notice and the graph each have their own condition, and the search and
 * the graph both wait for the root. A change of the graph's background is turned into a patch and
 * saved with the project.
 */
import { NO_SEARCH } from '@pages/features/segment-graph/layout/outline-tree'
import { SegmentGraph } from '@pages/features/segment-graph/segment-graph'
import { SegmentGraphSearch } from '@pages/features/segment-graph/segment-graph-search'
import { useProjectOutline } from '@pages/foundation/data/folders/segment-graph'
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  readGraphBackground,
  toGraphBackgroundPatch,
} from '@pages/foundation/kit/background/background-setting'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { useState } from 'react'

/** The whole project as one graph of cards. */
export function OutlineScreen() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data: project } = useProjects(projectId)
  const { data: outline, isLoading, error, refetch } = useProjectOutline(projectId)
  const { mutateAsync: update } = useUpdateProject()
  // Kept here because the search field in the top bar and the graph below are siblings: the field
  // writes it and the graph reads it.
  const [search, setSearch] = useState(NO_SEARCH)
  // Empty until the project has arrived, so the top bar can be drawn at once.
  const title = project?.projects.name ?? ''
  // Decides what is shown. A failure appears only without a root, so when a later fetch fails, a
  // graph that is already there stays on screen.
  const root = outline?.graphRoot
  return (
    <section className="flex size-full flex-col overflow-hidden bg-background">
      <PageTopBar
        heading
        items={[{ title, icon: <LineIcon icon={pages.outline.icon} /> }]}
        actions={root && <SegmentGraphSearch root={root} search={search} onSearch={setSearch} />}
      />
      {isLoading && <RouteSkeleton layout="outline" showTopBar={false} />}
      {error && !root && <LoadFailure error={error} text={t('outline.error')} onRetry={refetch} />}
      {root && projectId !== null && (
        <SegmentGraph
          root={root}
          projectId={projectId}
          search={search}
          appearance={readGraphBackground(project?.projects)}
          onAppearanceChange={change =>
            update({ id: projectId, ...toGraphBackgroundPatch(change) })
          }
        />
      )}
    </section>
  )
}

/*
 * Frames the dashboard of the open project and decides between two layouts: a start page for a
 * book without text, and the tabs for one that has some. The last edited items make that decision,
 * so everything below the banner waits for them. The banner itself needs only the project and
 * appears earlier. A change of project remounts the content through its key, so no local state
 * passes from one book to the next.
 */
import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import { useProjects } from '@pages/foundation/data/projects/projects'
import { useLastEditedItems } from '@pages/foundation/data/projects/use-last-edited-items'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { DashboardTabs } from './dashboard-tabs'
import { FirstSegment } from './first-segment'
import { ProjectGoalDialog } from './goal/project-goal-dialog'
import { DashboardProjectBanner } from './project-banner'
import { ProjectName } from './project-name'

/** The study of the open book: its goal and pace, and the way back to what was written last. */
export function DashboardRouteComponent() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const library = {
    title: t('common.allProjects'),
    icon: <LineIcon icon={Books01Icon} />,
    href: pages.overview.path,
  }
  // Has no `href`, as it names the current page.
  const study = { title: t('common.dashboard'), icon: <LineIcon icon={GlobeIcon} /> }
  return (
    <section className="flex size-full flex-col overflow-hidden bg-background">
      <PageTopBar items={[library, study]} />
      {projectId !== null && <Study key={projectId} projectId={projectId} />}
    </section>
  )
}

function Study({ projectId }: { readonly projectId: number }) {
  const { data } = useProjects(projectId)
  const items = useLastEditedItems(projectId)
  // Also true after a failed load: the top bar then stands alone.
  if (!data) return null
  const project = data.projects
  // While the list is loading or has failed, its length is undefined and this is false, so a
  // missing list never counts as an empty book. After a failure the tabs are shown and receive the
  // error.
  const isNewBook = items.data?.length === 0
  // The cached list may be older than a first text that was written elsewhere: then the name must not take the focus.
  const isOutdated = isNewBook && items.isFetching && !items.isFetchedAfterMount
  return (
    <div className="@container min-h-0 flex-1 overflow-y-auto pb-16">
      <DashboardProjectBanner project={project} image={data.images} />
      {!items.isPending && !isOutdated && (
        <div className="relative mx-auto -mt-10 box-content max-w-4xl px-8">
          <ProjectName project={project} isEmpty={isNewBook} />
          {isNewBook ? (
            <div className="grid justify-items-center gap-3">
              <FirstSegment />
              <ProjectGoalDialog project={project} />
            </div>
          ) : (
            <DashboardTabs project={project} items={items} />
          )}
        </div>
      )}
    </div>
  )
}

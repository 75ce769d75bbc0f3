import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useActiveProjects } from '@pages/foundation/data/library/project-lists'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { greetingParts } from '@pages/foundation/format/greeting'
import { ProjectLibrarySkeleton } from '@pages/foundation/kit/project-library-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/load-failure'
import { PageTopBar } from '@pages/workspace/page-top-bar'
import { useOpenProject } from './actions/use-open-project'
import { ProjectGroupsGrid } from './cards/project-groups-grid'
import { useProjectRecencyGroups } from './recency-groups'

/** All books of the workspace. The program opens on it. */
export function OverviewRouteComponent() {
  const { t } = useTranslation()
  const { data: projects, isPending, error, refetch } = useActiveProjects()
  const groups = useProjectRecencyGroups(projects)
  const openProject = useOpenProject()
  const icon = <HugeiconsIcon icon={Books01Icon} size={16} aria-hidden="true" />
  return (
    <section className="flex size-full flex-col overflow-hidden bg-background">
      <PageTopBar items={[{ title: t('overview.stories'), icon }]} />
      <div className="min-h-0 flex-1 overflow-y-auto px-12 pt-7 pb-12">
        <Greeting />
        <div className="mx-auto max-w-[98rem]">
          {isPending && <ProjectLibrarySkeleton view="classic" />}
          {projects && <ProjectGroupsGrid groups={groups} onProjectClick={openProject} />}
          {!projects && error && <LoadFailure error={error} onRetry={refetch} />}
        </div>
      </div>
    </section>
  )
}

function Greeting() {
  const { data: setup } = useSetupRecord()
  const { before, user, after } = greetingParts(setup?.name)
  return (
    <h1 className="mb-9 text-center font-serif text-2xl font-medium tracking-tight text-balance">
      {before}
      <span className="text-muted-foreground">{user}</span>
      {after}
    </h1>
  )
}

import Books01Icon from '@hugeicons/core-free-icons/Books01Icon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { useLastEditedItems } from '@pages/foundation/data/projects/use-last-edited-items'
import { onDemand } from '@pages/foundation/kit/on-demand'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/inline-edit-input'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { PageTopBar } from '@pages/workspace/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { Suspense } from 'react'
import { FirstSegment } from './first-segment'
import { RecentItems } from './recent-items'

/** Where an open book begins: its name, and the places that the writer came from. */
export function DashboardRouteComponent() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const items = useLastEditedItems(projectId)
  const isNewBook = items.isPending ? undefined : items.data?.length === 0
  // the way from one book to the others
  const library = {
    title: t('common.allProjects'),
    icon: crumbIcon(Books01Icon),
    href: pages.overview.path,
  }
  const study = { title: t('common.dashboard'), icon: crumbIcon(GlobeIcon) }
  return (
    <section className="flex size-full flex-col overflow-hidden bg-background">
      <PageTopBar items={[library, study]} />
      <div className="min-h-0 flex-1 overflow-y-auto px-8 pt-12 pb-12">
        <div className="mx-auto max-w-4xl">
          {projectId && <ProjectName projectId={projectId} isNew={isNewBook} />}
          {projectId && isNewBook ? (
            <FirstSegment />
          ) : (
            <RecentItems items={items.data} hasFailed={items.isError} />
          )}
          {projectId && isNewBook === false && <Connections projectId={projectId} />}
        </div>
      </div>
    </section>
  )
}

const StoryGraph = onDemand(
  () => import('@pages/features/story-graph/story-graph'),
  module => module.StoryGraph,
)

function Connections({ projectId }: { readonly projectId: number }) {
  const project = useProjects(projectId).data?.projects
  if (!project || !isFeatureEnabled(project.feature_flags, 'storygraph')) return null
  return (
    <div className="mt-12">
      <Suspense>
        <StoryGraph projectId={projectId} />
      </Suspense>
    </div>
  )
}

const crumbIcon = (icon: IconSvgElement) => (
  <HugeiconsIcon icon={icon} size={16} aria-hidden="true" />
)

function ProjectName({ projectId, isNew }: { projectId: number; isNew?: boolean }) {
  const { t } = useTranslation()
  const { data } = useProjects(projectId)
  const { mutateAsync: update } = useUpdateProject()
  if (!data || isNew === undefined) return <div className="h-11" />
  const { name } = data.projects
  const save = (text: string) => {
    const next = text.trim()
    if (!next || next === name) return next !== ''
    return update({ id: projectId, name: next }).catch(() =>
      toast.error(t('overview.library.saveError')),
    )
  }
  return (
    <h1>
      <InlineEditInput
        key={projectId}
        value={name}
        title={name}
        onSave={save}
        // a new book is still without a name of its own: the writer can type it at once
        autoFocus={isNew}
        onFocus={event => event.target.select()}
        aria-label={t('dashboard.editProjectName')}
        className="mx-auto block max-w-full truncate rounded-md px-3 text-center field-sizing-content font-serif text-2xl font-medium tracking-tight outline-none hover:bg-(--wash) focus:bg-(--wash)"
      />
    </h1>
  )
}

/*
 * Fills the window while no book is open, and offers a way into one. The list of active projects
 * decides what is shown: a skeleton while it loads, a failure with a retry, a welcome with two
 * ways to create a book when it is empty, or the recent books in groups. The welcome also lists
 * archived books, so that someone whose books are all in the archive can get one back. Creating,
 * opening and restoring go through the same hooks as in the library.
 */
import Globe02Icon from '@hugeicons/core-free-icons/Globe02Icon'
import QuillWrite01Icon from '@hugeicons/core-free-icons/QuillWrite01Icon'
import Settings01Icon from '@hugeicons/core-free-icons/Settings01Icon'
import { HugeiconsIcon, type IconSvgElement } from '@hugeicons/react'
import {
  type ShelvedProject,
  useActiveProjects,
  useArchivedProjects,
} from '@pages/foundation/data/library/project-lists'
import { Button, buttonVariants } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { ProjectLibrarySkeleton } from '@pages/foundation/kit/loading/project-library-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AppMark } from '@pages/foundation/themes/app-mark'
import { CloudBackdrop } from '@pages/foundation/themes/cloud-backdrop'
import { PageLink } from '@pages/workspace/navigation'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { WindowControls } from '@pages/workspace/window/window-controls'
import { type ReactNode, Suspense } from 'react'
import { useCreateProject, useCreateTemplateProject } from './actions/use-create-project'
import { useOpenProject } from './actions/use-open-project'
import { ProjectGroupsGrid } from './cards/project-groups-grid'
import { useChangeBook } from './data/use-change-book'
import { useProjectRecencyGroups } from './recency-groups'

/** The start asks for the books before this can render; later changes make them stale by themselves. */
const START_MS = 10_000

/**
 * Supplied by the caller as a finished element; this page only gives it a place in the top bar.
 */
type NoProjectLandingProps = { readonly sync: ReactNode }

/** What the window shows while no book is open. */
export function NoProjectLanding({ sync }: NoProjectLandingProps) {
  // A failure takes over the page only when there is no list at all. If a later load fails, the
  // books already there stay in view.
  const { data: projects, isPending, error, refetch } = useActiveProjects(START_MS)
  return (
    <div className="relative flex size-full flex-col bg-background text-foreground">
      <CloudBackdrop />
      <LandingTopBar sync={sync} />
      <div className="relative min-h-0 flex-1 overflow-y-auto px-12 pb-12">
        {isPending && <ProjectLibrarySkeleton view="classic" />}
        {!projects && error && <LoadFailure error={error} onRetry={refetch} />}
        {projects?.length === 0 && <FirstProject />}
        {projects && projects.length > 0 && <RecentProjects projects={projects} />}
      </div>
    </div>
  )
}

/**
 * The boundary around `sync` keeps its waiting local. Without it, a suspending `sync` would reach
 * the next boundary further up, and the page could be hidden along with it. There is no fallback,
 * so the place stays empty until then.
 */
function LandingTopBar({ sync }: NoProjectLandingProps) {
  const { t } = useTranslation()
  return (
    <PageTopBar
      items={[{ title: t('noProject.welcome'), icon: <AppMark className="size-4" /> }]}
      actions={
        <>
          {/* it comes later, and the page doesn't wait for it */}
          <Suspense>{sync}</Suspense>
          <PageLink
            to={pages.settings.path}
            className={buttonVariants({ variant: 'ghost', size: 'sm' })}
          >
            <HugeiconsIcon icon={Settings01Icon} size={16} aria-hidden="true" />
            {t('common.settings')}
          </PageLink>
          <WindowControls />
        </>
      }
    />
  )
}

function RecentProjects({
  projects,
}: {
  /**
   * Derived from the hook, so it follows the hook's type. The caller renders this only with a list
   * that isn't empty, hence no undefined.
   */
  projects: NonNullable<ReturnType<typeof useActiveProjects>['data']>
}) {
  const { t } = useTranslation()
  // Same grouping and grid as in the classic view of the library, with three cards in a row
  // instead of five because the column is narrower.
  const groups = useProjectRecencyGroups(projects)
  const openProject = useOpenProject()
  return (
    <div className="mx-auto max-w-[56rem] pt-12 [--widest-card:17.4rem]">
      <h1 className="mb-12 text-center font-serif text-2xl font-medium text-balance">
        {t('common.continueWhereYouLeftOff')}
      </h1>
      <ProjectGroupsGrid groups={groups} cardsInRow={3} onProjectClick={openProject} />
    </div>
  )
}

/**
 * Shown only when the list has loaded and is empty, so it doesn't flash up during loading. Both
 * buttons pass null as the shelf, which stands for the default one. The blank project has the
 * focus from the start, so Enter alone creates it.
 */
function FirstProject() {
  const { t } = useTranslation()
  const blank = useCreateProject()
  const template = useCreateTemplateProject()
  // Either mutation disables both buttons. Otherwise one could start the template while the blank
  // book is still being created, and end up with two.
  const isCreating = blank.isPending || template.isPending
  return (
    <div className="mx-auto grid min-h-full max-w-lg grid-cols-1 content-center py-8">
      <AppMark className="mx-auto" />
      <h1 className="mt-6 text-center font-serif text-2xl font-medium text-balance">
        {t('noProject.headline')}
      </h1>
      <p className="mt-2 text-center text-base text-pretty text-muted-foreground">
        {t('noProject.subheadline')}
      </p>
      <div className="my-8 grid gap-6">
        <Tip
          icon={QuillWrite01Icon}
          title={t('noProject.organizeTitle')}
          description={t('noProject.organizeDescription')}
        />
        <Tip
          icon={Globe02Icon}
          title={t('noProject.worldTitle')}
          description={t('noProject.worldDescription')}
        />
      </div>
      <div className="flex justify-end gap-2">
        <Button
          variant="ghost"
          size="lg"
          disabled={isCreating}
          data-one-click
          onClick={() => template.mutate(null)}
        >
          {t('overview.templateStory')}
        </Button>
        <Button
          size="lg"
          autoFocus
          data-tutorial="new-project"
          disabled={isCreating}
          data-one-click
          onClick={() => blank.mutate(null)}
        >
          <Glyph name="plus" />
          {t('common.newProject')}
        </Button>
      </div>
      <ArchivedBooks />
    </div>
  )
}

/** The library, where the archive is, opens only with a book. */
function ArchivedBooks() {
  const { t } = useTranslation()
  const query = useArchivedProjects()
  // The empty default makes a list that is still loading look like an empty archive, so nothing
  // appears until there is something to show.
  const { data: projects = [], isError } = query
  // An error keeps the section even without books. Returning null there would hide the failure
  // message too, and an archive that couldn't be loaded would look like an empty one.
  if (projects.length === 0 && !isError) return null
  return (
    <section aria-label={t('common.shared.archive')} className="mt-10 border-border border-t pt-4">
      <h2 className="font-semibold">{t('common.shared.archive')}</h2>
      <InlineLoadFailure queries={[query]} text={t('navigation.partFailed')} />
      <ul>
        {projects.map(project => (
          <ArchivedBook key={project.id} project={project} />
        ))}
      </ul>
    </section>
  )
}

/**
 * The button's label includes the name of the book, since a list of equal "restore" buttons
 * couldn't be told apart by a screen reader.
 */
function ArchivedBook({ project: { id, name } }: { readonly project: ShelvedProject }) {
  const { t } = useTranslation()
  // Sends 0 for `archived`, the reverse of the 1 that the book's menu sends. The row doesn't
  // remove itself: it goes when the archived list no longer contains the book.
  const change = useChangeBook(id)
  return (
    <li className="flex items-center gap-4 py-1">
      <span title={name} className="min-w-0 flex-1 truncate">
        {name}
      </span>
      <Button
        variant="outline"
        size="sm"
        aria-label={`${t('common.restore')}: ${name}`}
        onClick={() => change({ archived: 0 })}
      >
        {t('common.restore')}
      </Button>
    </li>
  )
}

interface TipProps {
  icon: IconSvgElement
  title: string
  description: string
}

/**
 * The icon is hidden from screen readers because the title beside it already carries the meaning.
 */
const Tip = ({ icon, title, description }: TipProps) => (
  <div className="flex gap-4">
    <span className="grid size-9 flex-none place-items-center rounded-md bg-muted text-muted-foreground">
      <HugeiconsIcon icon={icon} size={18} strokeWidth={1.5} aria-hidden="true" />
    </span>
    <div>
      <h2 className="font-semibold">{title}</h2>
      <p className="text-base text-pretty text-muted-foreground">{description}</p>
    </div>
  </div>
)

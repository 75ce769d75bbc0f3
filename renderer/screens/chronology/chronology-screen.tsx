/*
 * Shows the dated entries of the open project on a full-screen timeline. The route component finds
 * out which project is open and draws the page around it; ProjectChronology then reads the dates
 * and the calendar and passes them on once both are there.
 */
import { useProjectConceptDates } from '@pages/foundation/data/attributes/attribute-dates'
import { useCalendar } from '@pages/foundation/data/calendar/calendar-queries'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { PageTopBar } from '@pages/workspace/page-frame/page-top-bar'
import { pages } from '@pages/workspace/pages/page-table'
import { FullscreenPage } from '@pages/workspace/window/fullscreen-page'
import { ChronologyTimeline } from './chronology-timeline'

export function ChronologyRouteComponent() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  // The queries live in the child component, so none of them starts without a project.
  if (!projectId)
    return (
      <p className="p-8 text-center text-muted-foreground">
        {t('timeSystem.datePicker.noProject')}
      </p>
    )
  const title = t(pages.chronology.title)
  // The key gives each project an instance of its own, so no state of the timeline carries over to
  // another project.
  return (
    <FullscreenPage
      title={title}
      topBar={
        <PageTopBar heading items={[{ title, icon: <LineIcon icon={pages.chronology.icon} /> }]} />
      }
    >
      <ProjectChronology key={projectId} projectId={projectId} />
    </FullscreenPage>
  )
}

function ProjectChronology({ projectId }: { readonly projectId: number }) {
  const dates = useProjectConceptDates(projectId)
  const { calendar, ...calendarRead } = useCalendar(projectId)
  // If both reads have failed, the error of the dates is shown first, and the retry repeats only
  // that read.
  const failed = [dates, calendarRead].find(read => read.error)
  if (failed) return <LoadFailure error={failed.error} onRetry={failed.refetch} />
  // Testing the data itself also assures the timeline of defined entries, whatever the state of
  // the query.
  if (!dates.data || calendarRead.isLoading)
    return <RouteSkeleton layout="timeline" showTopBar={false} />
  return <ChronologyTimeline {...{ projectId, calendar }} entries={dates.data} />
}

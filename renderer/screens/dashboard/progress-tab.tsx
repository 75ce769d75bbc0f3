import type { ProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { useTranslation } from '@pages/foundation/texts/translate'
import { WordCountCalendar } from './calendar/word-count-calendar'
import { WritingPace } from './pace/writing-pace'
import { ProgressPanel } from './progress/progress-panel'
import { SegmentActivityPanel } from './progress/segment-activity-panel'
import type { Project } from './use-save-project'

type Props = { readonly project: Project; readonly analytics: ProjectAnalytics }

export function ProgressTab({ project, analytics }: Props) {
  const { t } = useTranslation()
  const { projectStats } = analytics
  if (projectStats.totalWords === 0 && analytics.firstActivityDate === null) {
    return (
      <p className="mx-auto max-w-md text-center text-base text-balance text-muted-foreground">
        {t('dashboard.noProgressYet')}
      </p>
    )
  }
  return (
    <>
      <WritingPace project={project} projectStats={projectStats} />
      <WordCountCalendar projectId={project.id} />
      <ProgressPanel projectId={project.id} />
      <SegmentActivityPanel projectId={project.id} />
    </>
  )
}

import type { ProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoalForecast } from '../goal/use-goal-forecast'
import type { Project } from '../use-save-project'
import { CompositionSummary } from './composition-summary'
import { MomentumPanel } from './momentum-panel'
import { WordGoalPanel } from './word-goal-panel'

type Props = { readonly project: Project; readonly analytics: ProjectAnalytics }

export function ProjectSummary({ project, analytics }: Props) {
  const { t } = useTranslation()
  const { forecast, history } = useGoalForecast(project, analytics.projectStats, 'all')
  return (
    <section
      aria-label={t('dashboard.projectSummary')}
      className="grid grid-cols-[repeat(auto-fit,minmax(min(12.5rem*var(--ui-text-scale),100%),1fr))] gap-x-12 gap-y-8"
    >
      <WordGoalPanel project={project} forecast={forecast} />
      <MomentumPanel forecast={forecast} history={history} />
      <CompositionSummary analytics={analytics} />
    </section>
  )
}

import Target02Icon from '@hugeicons/core-free-icons/Target02Icon'
import type { ProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { PeriodPicker } from '../charts/period-picker'
import { pacePeriodAtom } from '../dashboard-preferences'
import { DashboardSection, QueryContent } from '../dashboard-section'
import { useGoalForecast } from '../goal/use-goal-forecast'
import type { Project } from '../use-save-project'
import { SmartPaceChart } from './pace-chart'
import { paceSummary, paceVerdict } from './pace-texts'

export function WritingPace({
  project,
  projectStats,
}: {
  readonly project: Project
  readonly projectStats: ProjectAnalytics['projectStats']
}) {
  const { t } = useTranslation()
  const [period, setPeriod] = useAtom(pacePeriodAtom)
  const { forecast, history } = useGoalForecast(project, projectStats, period)
  const [verdict, summary] = [paceVerdict(forecast, t), paceSummary(forecast, t)]
  return (
    <DashboardSection
      title={t('dashboard.smartGraph.title')}
      actions={
        <PeriodPicker
          direction="future"
          label={t('dashboard.smartGraph.period')}
          value={period}
          onChange={setPeriod}
        />
      }
    >
      <QueryContent
        query={history}
        failureText={t('dashboard.progress.unavailable')}
        skeletonClassName="h-84"
      >
        {() => (
          <>
            <div className="text-base">
              <p className="flex items-center gap-2 font-semibold">
                <LineIcon icon={Target02Icon} className="flex-none" />
                {verdict}
              </p>
              {summary !== verdict && <p className="ps-6 text-muted-foreground">{summary}</p>}
            </div>
            <SmartPaceChart forecast={forecast} />
          </>
        )}
      </QueryContent>
    </DashboardSection>
  )
}

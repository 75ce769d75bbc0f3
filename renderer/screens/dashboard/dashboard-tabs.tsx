/*
 * Splits the dashboard into a home and a progress tab under a line with the writing streak. One
 * analytics query feeds the streak, the summary and the progress charts, so both tabs load and
 * fail together. The story graph and the progress tab are loaded as separate modules; pointing at
 * the progress trigger already starts loading the latter, before the click. Recent items come from
 * the parent's query and don't wait for the analytics.
 */
import type { LastEditedItem } from '@pages/foundation/data/projects/use-last-edited-items'
import { useProjectAnalytics } from '@pages/foundation/data/stats/writing-stats'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import type { UseQueryResult } from '@tanstack/react-query'
import { useAtom } from 'jotai'
import { Suspense } from 'react'
import { dashboardTabAtom } from './dashboard-preferences'
import { QueryContent } from './dashboard-section'
import { RecentItems } from './recent/recent-items'
import { ProjectSummary } from './summary/project-summary'
import type { Project } from './use-save-project'

/**
 * Rendered only if the project has the feature enabled. Its Suspense has no fallback, so the place
 * stays empty until the module is there.
 */
const StoryGraph = onDemand(
  () => import('@pages/features/story-graph/story-graph'),
  module => module.StoryGraph,
)

/** Brings the chart library along. */
const ProgressTab = onDemand(
  () => import('./progress-tab'),
  module => module.ProgressTab,
)

type Props = { readonly project: Project; readonly items: UseQueryResult<LastEditedItem[]> }

export function DashboardTabs({ project, items }: Props) {
  const { t } = useTranslation()
  // The stored value is a plain string; whatever is not 'progress' opens the home tab.
  const [tab, setTab] = useAtom(dashboardTabAtom)
  const analytics = useProjectAnalytics(project.id)
  // Zero while the analytics are loading or have failed. The line is then empty but keeps its
  // height, so the tabs don't jump when the streak arrives.
  const streak = analytics.data?.currentStreak.currentStreak ?? 0
  // Spread into both tabs, which differ only in the height of the skeleton.
  const loading = { query: analytics, failureText: t('dashboard.statsUnavailable') }
  return (
    <Tabs value={tab === 'progress' ? tab : 'home'} onValueChange={setTab}>
      <p className="mt-1 h-5 text-center text-muted-foreground">
        {streak > 0 && t('dashboard.streak', { count: streak })}
      </p>
      <TabsList className="mx-auto mt-4 mb-8">
        <TabsTrigger value="home">{t('dashboard.tabs.home')}</TabsTrigger>
        <TabsTrigger value="progress" onPointerEnter={ProgressTab.preload}>
          {t('dashboard.tabs.progress')}
        </TabsTrigger>
      </TabsList>
      <TabsContent value="home" className="grid grid-cols-1 gap-12">
        <QueryContent {...loading} skeletonClassName="h-44">
          {data => <ProjectSummary project={project} analytics={data} />}
        </QueryContent>
        <RecentItems items={items.data} hasFailed={items.isError} />
        {isFeatureEnabled(project.feature_flags, 'storygraph') && (
          <Suspense>
            <StoryGraph projectId={project.id} />
          </Suspense>
        )}
      </TabsContent>
      <TabsContent value="progress" className="grid grid-cols-1 gap-12">
        <QueryContent {...loading} skeletonClassName="h-96">
          {data => (
            <Suspense>
              <ProgressTab project={project} analytics={data} />
            </Suspense>
          )}
        </QueryContent>
      </TabsContent>
    </Tabs>
  )
}

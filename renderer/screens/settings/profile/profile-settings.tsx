/*
 * Builds the profile page from two queries, the profile itself and the writing statistics of one
 * chosen year. The year is state of this page: picking another in the activity tab asks for that
 * year's statistics, and the result feeds the metrics, the activity and the top projects alike.
 * One failure line covers both queries. The banner saves through its own mutation and takes its
 * image from the profile passed down to it.
 */
import { EditableBannerImage } from '@pages/features/images/editable-banner-image'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import {
  useUpdateWorkspaceProfile,
  useWorkspaceProfile,
  useWorkspaceProfileStats,
  type WorkspaceProfile,
} from '@pages/foundation/data/workspace/workspace-profile'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTodayKey } from '@pages/foundation/kit/watch/use-today-key'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { BUILT_IN_CLOUD_POSITION_Y } from '@shared/images/built-in-images'
import { useState } from 'react'
import { SettingsPageFrame } from '../frame/settings-page-frame'
import { ProfileHeader } from './profile-header'
import { ProfileMetrics } from './profile-metrics'
import { ProfileTopProjects } from './profile-top-projects'
import { ProfileYearActivity } from './profile-year-activity'

export function ProfileSettings() {
  const { t } = useTranslation()
  const name = useSetupRecord().data?.name.trim()
  const profileQuery = useWorkspaceProfile()
  const profile = profileQuery.data
  // The first four characters of the day key are the year, so a key such as 2025-03-09 gives 2025.
  const currentYear = Number(useTodayKey().slice(0, 4))
  // The current year is just the starting value; the chosen year stays put if the day key moves
  // into a new year while the page is open.
  const [year, setYear] = useState(currentYear)
  const statsQuery = useWorkspaceProfileStats(year)
  // While placeholder data stands in, the activity is withheld below, so the graph shows loading
  // instead of days that may not belong to the chosen year. The metrics and the top projects still
  // use the placeholder.
  const stats = statsQuery.data
  // The set drops duplicates and keeps the current and the chosen year selectable before the
  // statistics arrive. With 2025 current, 2023 chosen and 2025 and 2021 available, it gives 2025,
  // 2023, 2021. The in-place sort below leaves the query data untouched, as this array is built
  // anew at each render.
  const years = [...new Set([currentYear, year, ...(stats?.availableYears ?? [])])]
  return (
    <SettingsPageFrame title={t('common.shared.profile')} width="wide">
      <div className="@container">
        <ProfileBanner profile={profile} />
        <div className="mt-4 grid grid-cols-1 gap-8 @2xl:grid-cols-3">
          <div className="relative grid grid-cols-1 content-start gap-6 @2xl:order-last">
            <ProfileHeader {...{ name, profile }} />
            <InlineLoadFailure
              queries={[profileQuery, statsQuery]}
              text={t('profile.errors.loadFailed')}
            />
            <ProfileMetrics name={name ?? ''} {...{ profile, stats }} />
          </div>
          <Tabs defaultValue="writing" className="gap-4 @2xl:col-span-2">
            <TabsList variant="line" aria-label={t('profile.tabs.label')}>
              <TabsTrigger value="writing">{t('profile.tabs.writing')}</TabsTrigger>
              <TabsTrigger value="projects">{t('common.shared.projects')}</TabsTrigger>
            </TabsList>
            <TabsContent value="writing">
              <ProfileYearActivity
                activity={statsQuery.isPlaceholderData ? undefined : stats?.activity}
                isError={statsQuery.isError}
                year={year}
                years={years.sort((one, other) => other - one)}
                onYearChange={setYear}
              />
            </TabsContent>
            <TabsContent value="projects">
              <ProfileTopProjects projects={stats?.topProjects ?? []} />
            </TabsContent>
          </Tabs>
        </div>
      </div>
    </SettingsPageFrame>
  )
}

function ProfileBanner({ profile }: { profile: WorkspaceProfile | undefined }) {
  const projectId = useOpenProjectId()
  const update = useUpdateWorkspaceProfile()
  // Choosing or clearing an image (null) also puts the position back to 50, so one set for the
  // former image isn't carried over.
  const setImage = (bannerImageId: number | null) =>
    update.mutate({ bannerImageId, bannerPositionY: 50 })
  const image = profile?.bannerImage
  // Returns the mutation's promise, so the caller can wait for the save or see it fail.
  // `parseFloat` reads the leading number: "37.5%" is saved as 37.5.
  const moveImage = (y: string) => update.mutateAsync({ bannerPositionY: Number.parseFloat(y) })
  return (
    <EditableBannerImage
      ofAllProjects
      projectId={projectId}
      entity="profile"
      className="h-54 rounded-lg"
      image={image}
      positionY={image ? `${profile?.bannerPositionY}` : BUILT_IN_CLOUD_POSITION_Y}
      onSelectImage={setImage}
      onClearImage={() => setImage(null)}
      onCommitPosition={image ? moveImage : undefined}
    />
  )
}

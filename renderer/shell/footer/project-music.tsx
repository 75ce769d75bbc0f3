import { useProjects } from '@pages/foundation/data/projects/projects'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { Suspense } from 'react'

const MusicPlayback = onDemand(
  () => import('@pages/screens/music/player/music-playback'),
  module => module.MusicPlayback,
)
const MusicPlayerBar = onDemand(
  () => import('@pages/screens/music/music-player-bar'),
  module => module.MusicPlayerBar,
)

/** The open project's id while its music module is on. */
function useMusicProjectId(): number | null {
  const project = useProjects(useOpenProjectId()).data?.projects
  return project && isFeatureEnabled(project.feature_flags, 'music') ? project.id : null
}

export function ProjectMusicPlayback() {
  const projectId = useMusicProjectId()
  return <Suspense>{projectId !== null && <MusicPlayback />}</Suspense>
}

export function ProjectMusicBar() {
  const projectId = useMusicProjectId()
  return <Suspense>{projectId !== null && <MusicPlayerBar projectId={projectId} />}</Suspense>
}

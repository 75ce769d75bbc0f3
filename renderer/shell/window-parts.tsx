import { onDemand } from '@pages/foundation/kit/loading/on-demand'

/** Parts that a window may or may not need at its start. */
export const ProjectWorkspace = onDemand(
  () => import('./project-workspace'),
  module => module.ProjectWorkspace,
)
export const NoProjectLanding = onDemand(
  () => import('@pages/screens/library/no-project-landing'),
  module => module.NoProjectLanding,
)
/** Only over the start page; the header of an open project has its own. */
export const ConnectivityStatus = onDemand(
  () => import('./connectivity/connectivity-status'),
  module => module.ConnectivityStatus,
)
export const Tutorial = onDemand(
  () => import('@pages/screens/tutorial/tutorial-screen'),
  module => module.TutorialScreen,
)
export const GlobalSearchPalette = onDemand(
  () => import('./palette/global-search-palette'),
  module => module.GlobalSearchPalette,
)
export const UpdateNotifier = onDemand(
  () => import('./notices/update-notifier'),
  module => module.UpdateNotifier,
)
/** Only over the start page; the status bar of an open project has its own. */
export const WorkspaceNotices = onDemand(
  () => import('./notices/workspace-notices'),
  module => module.WorkspaceNotices,
)

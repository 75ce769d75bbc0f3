import type { RouteLayout } from '@pages/foundation/kit/route-skeleton'
import type { ReactElement } from 'react'
import { onDemand } from './on-demand'

/*
 * Every page of the main window. Its screen loads when the first such page is opened, and takes its
 * ids from its properties, never from the address: two may stand side by side.
 */
const Library = onDemand(
  () => import('@pages/screens/library/library-screen'),
  module => module.OverviewRouteComponent,
)
const Dashboard = onDemand(
  () => import('@pages/screens/dashboard/dashboard-screen'),
  module => module.DashboardRouteComponent,
)
const Segment = onDemand(
  () => import('@pages/screens/segment/segment-screen'),
  module => module.SegmentScreen,
)
const Settings = onDemand(
  () => import('@pages/screens/settings/settings-screen'),
  module => module.SettingsPage,
)
const NewPage = onDemand(
  () => import('@pages/screens/new-page/new-page-screen'),
  module => module.NewPageRouteComponent,
)
const Folder = onDemand(
  () => import('@pages/screens/folder/folder-screen'),
  module => module.FolderScreen,
)

type PageRoute = {
  readonly pattern: RegExp
  /** The shape of what stands there while the screen loads. */
  readonly layout: 'editor' | 'folder' | RouteLayout
  readonly screen: { readonly preload: () => void }
  readonly show: (parameter: string) => ReactElement
}

const pageRoutes: readonly PageRoute[] = [
  { pattern: /^\/overview$/, layout: 'library', screen: Library, show: () => <Library /> },
  { pattern: /^\/dashboard$/, layout: 'dashboard', screen: Dashboard, show: () => <Dashboard /> },
  { pattern: /^\/new-page$/, layout: 'search', screen: NewPage, show: () => <NewPage /> },
  {
    pattern: /^\/segments\/([^/]+)$/,
    layout: 'editor',
    screen: Segment,
    show: id => <Segment segmentId={Number(id)} />,
  },
  {
    pattern: /^\/folders\/([^/]+)$/,
    layout: 'folder',
    screen: Folder,
    show: id => <Folder folderId={Number(id)} />,
  },
  {
    pattern: /^\/settings(?:\/([^/]*))?$/,
    layout: 'settings',
    screen: Settings,
    show: section => <Settings section={section} />,
  },
]

/** The page that a path stands for; nothing when it stands for none. */
export function pageAt(path: string) {
  for (const { pattern, layout, show } of pageRoutes) {
    const match = pattern.exec(path)
    if (match) return { layout, page: show(match[1] ?? '') }
  }
  return null
}

/** Has the screen of a path ready before it is shown. */
export const preloadPage = (path: string) =>
  pageRoutes.find(({ pattern }) => pattern.test(path))?.screen.preload()

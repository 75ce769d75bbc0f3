import type { RouteLayout } from '@pages/foundation/kit/route-skeleton'
import type { ReactElement } from 'react'
import { loadPart } from './load-part'
import { onDemand } from './on-demand'
import { UnbuiltScreen } from './unbuilt-screen'

/*
 * Every page of the main window. The first time that one is opened, its screen loads from its area:
 *
 *   renderer/screens/library/library-screen.tsx      OverviewRouteComponent
 *   renderer/screens/dashboard/dashboard-screen.tsx  DashboardRouteComponent
 *   renderer/screens/new-page/new-page-screen.tsx    NewPageRouteComponent
 *   renderer/screens/segment/segment-screen.tsx      SegmentScreen, given its `segmentId`
 *   renderer/screens/folder/folder-screen.tsx        FolderScreen, given its `folderId`
 *   renderer/screens/settings/settings-screen.tsx    SettingsPage, given its `section`
 *
 * A screen takes its ids from these properties, never from the address: two may stand side by side.
 */
const screen = <Props,>(area: string, name: string) =>
  loadPart<Props>(`screens/${area}/${area}-screen.tsx`, name, UnbuiltScreen)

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
const NewPage = screen('new-page', 'NewPageRouteComponent')
const Folder = screen<{ folderId: number }>('folder', 'FolderScreen')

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

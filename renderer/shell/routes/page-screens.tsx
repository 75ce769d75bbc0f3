import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { pageAt } from '@pages/workspace/pages/page-at'
import type { PageId } from '@pages/workspace/pages/page-table'
import type { ReactElement } from 'react'

const screen = <Module,>(
  load: () => Promise<Module>,
  render: (module: Module, parameter: string) => ReactElement,
) =>
  onDemand(
    load,
    module =>
      ({ parameter }: { readonly parameter: string }) =>
        render(module, parameter),
  )

/**
 * The screen of each page, in alphabetical order; it loads when the page is first opened. A screen takes its ids from
 * props, never from the location, because two may be shown side by side.
 */
export const pageScreens: Readonly<Record<PageId, ReturnType<typeof screen>>> = {
  chronology: screen(
    () => import('@pages/screens/chronology/chronology-screen'),
    ({ ChronologyRouteComponent }) => <ChronologyRouteComponent />,
  ),
  concept: screen(
    () => import('@pages/screens/concept/concept-screen'),
    ({ ConceptScreen }, id) => <ConceptScreen conceptId={Number(id)} />,
  ),
  dashboard: screen(
    () => import('@pages/screens/dashboard/dashboard-screen'),
    ({ DashboardRouteComponent }) => <DashboardRouteComponent />,
  ),
  docs: screen(
    () => import('@pages/screens/help/docs-page'),
    ({ DocsPage }, slug) => <DocsPage slug={slug || 'introduction'} />,
  ),
  folder: screen(
    () => import('@pages/screens/folder/folder-screen'),
    ({ FolderScreen }, id) => <FolderScreen folderId={Number(id)} />,
  ),
  gallery: screen(
    () => import('@pages/screens/gallery/gallery-screen'),
    ({ GalleryScreen }) => <GalleryScreen />,
  ),
  kanban: screen(
    () => import('@pages/screens/kanban/kanban-screen'),
    ({ KanbanScreen }) => <KanbanScreen />,
  ),
  manuscript: screen(
    () => import('@pages/screens/manuscript/manuscript-screen'),
    ({ ManuscriptScreen }, id) => <ManuscriptScreen manuscriptId={Number(id)} />,
  ),
  map: screen(
    () => import('@pages/screens/map/map-screen'),
    ({ MapScreen }) => <MapScreen />,
  ),
  newPage: screen(
    () => import('@pages/screens/new-page/new-page-screen'),
    ({ NewPageRouteComponent }) => <NewPageRouteComponent />,
  ),
  outline: screen(
    () => import('@pages/screens/outline/outline-screen'),
    ({ OutlineScreen }) => <OutlineScreen />,
  ),
  overview: screen(
    () => import('@pages/screens/library/library-screen'),
    ({ OverviewRouteComponent }) => <OverviewRouteComponent />,
  ),
  segment: screen(
    () => import('@pages/screens/segment/segment-screen'),
    ({ SegmentScreen }, id) => <SegmentScreen segmentId={Number(id)} />,
  ),
  settings: screen(
    () => import('@pages/screens/settings/settings-screen'),
    ({ SettingsPage }, section) => <SettingsPage section={section} />,
  ),
}

/** Starts loading the screen of a path before it is shown. */
export function preloadPage(path: string) {
  const found = pageAt(path)
  if (found) pageScreens[found.page.id].preload()
}

import { HOME_PATH } from '@pages/workspace/tabs/workspace-tab'
import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  redirect,
  useLocation,
} from '@tanstack/react-router'
import { Panes } from '../panes/panes'
import { RootLayout } from '../root-layout'

const rootRoute = createRootRoute({ component: RootLayout })

const homeRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: '/',
  beforeLoad: () => {
    throw redirect({ to: HOME_PATH, replace: true })
  },
})

/** The table of pages decides what a path shows, here and in the panes of a split tab. */
const pageRoute = createRoute({
  getParentRoute: () => rootRoute,
  path: '$',
  component: function RoutedPage() {
    const { pathname } = useLocation()
    return <Panes routedPath={pathname} />
  },
})

/** Uses a memory history: the main process serves only the window's own address, and each tab has its own history. */
export const createPageRouter = (startPath: string) =>
  createRouter({
    routeTree: rootRoute.addChildren([homeRoute, pageRoute]),
    history: createMemoryHistory({ initialEntries: [startPath] }),
  })

/*
 * Draws placeholders for screens by looking up a rough body in a table by layout name.
 * `RouteSkeleton` puts that body in a centred column inside the shared loading region, below an
 * optional top bar.
 */
import { mergeClassNames } from '../class-names'
import { LoadingPlace, TopBarSkeleton } from './page-skeleton'
import { Skeleton } from './skeleton'

const Title = () => <Skeleton className="mx-auto h-9 w-80 max-w-full" />

const Cards = () => (
  <div className="flex flex-wrap gap-6">
    <Skeleton className="h-40 w-72" />
    <Skeleton className="h-40 w-72" />
    <Skeleton className="h-40 w-72" />
  </div>
)

/**
 * The width doubles as the key, so each one in this list must be different.
 */
const Rows = () =>
  ['w-40', 'w-56', 'w-48', 'w-64'].map(width => (
    <div key={width} className="flex items-center justify-between">
      <Skeleton className={`h-3 ${width}`} />
      <Skeleton className="h-8 w-48" />
    </div>
  ))

/** The rough layout of each screen. */
const bodies = {
  library: [<Title key="title" />, <Cards key="cards" />],
  dashboard: [<Title key="title" />, <Cards key="cards" />],
  search: [<Title key="title" />, <Skeleton key="box" className="h-60" />],
  settings: <Rows />,
  text: [
    <Skeleton key="title" className="h-9 w-80 max-w-full" />,
    <Skeleton key="text" className="h-60" />,
  ],
  timeline: <Skeleton className="mt-[35vh] h-2" />,
  calendar: <Skeleton className="h-72" />,
  board: <Cards />,
  gallery: <Cards />,
  map: <Skeleton className="h-96" />,
  outline: [<Skeleton key="root" className="mx-auto h-32 w-60" />, <Cards key="cards" />],
}

/**
 * Taken from the table, so a new entry there is at once a valid layout, and a name without an
 * entry doesn't compile.
 */
export type RouteLayout = keyof typeof bodies

interface RouteSkeletonProps {
  layout: RouteLayout
  /**
   * Has no effect for `search`, which is drawn without the bar even when this is true.
   */
  showTopBar?: boolean
  className?: string
}

/** The placeholder of a loading screen that isn't a document. */
export const RouteSkeleton = ({ layout, showTopBar = true, className }: RouteSkeletonProps) => (
  <LoadingPlace
    className={mergeClassNames('size-full overflow-hidden rounded-t-lg bg-background', className)}
  >
    {showTopBar && layout !== 'search' && <TopBarSkeleton />}
    <div className="mx-auto grid max-w-4xl gap-12 px-8 pt-8">{bodies[layout]}</div>
  </LoadingPlace>
)

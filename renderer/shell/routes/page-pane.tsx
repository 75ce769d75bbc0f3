import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { RouteSkeleton } from '@pages/foundation/kit/route-skeleton'
import { PaneContext, type PaneId } from '@pages/workspace/pane'
import { Suspense, useMemo } from 'react'
import { PartBoundary } from '../part-boundary'
import { pageAt } from './page-table'

type PagePaneProps = {
  readonly url: string
  readonly paneId: PaneId
  readonly isActive: boolean
}

/** One pane with the page that its own url names. */
export function PagePane({ url, paneId, isActive }: PagePaneProps) {
  const pane = useMemo(() => ({ paneId, isActive }), [paneId, isActive])
  const found = useMemo(() => pageAt(url), [url])
  if (!found) return <NoSuchPage url={url} />
  const { layout, page } = found
  const skeleton =
    layout === 'editor' || layout === 'folder' ? (
      <PageSkeleton layout={layout} />
    ) : (
      <RouteSkeleton layout={layout} />
    )
  return (
    <PaneContext value={pane}>
      <PartBoundary resetKey={url}>
        <Suspense fallback={skeleton}>{page}</Suspense>
      </PartBoundary>
    </PaneContext>
  )
}

const NoSuchPage = ({ url }: { readonly url: string }) => (
  <div className="grid size-full place-content-center px-8 text-center">
    <p>Unable to render this pane</p>
    <p className="truncate text-muted-foreground">{url}</p>
  </div>
)

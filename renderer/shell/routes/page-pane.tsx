import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { PaneContext, type PaneId } from '@pages/workspace/pane'
import { Suspense, useMemo } from 'react'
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
  const layout = found.layout === 'folder' ? 'folder' : 'editor'
  return (
    <PaneContext value={pane}>
      <Suspense fallback={<PageSkeleton layout={layout} sidebarOpen={found.layout !== 'page'} />}>
        {found.page}
      </Suspense>
    </PaneContext>
  )
}

const NoSuchPage = ({ url }: { readonly url: string }) => (
  <div className="grid size-full place-content-center px-8 text-center">
    <p>Unable to render this pane</p>
    <p className="truncate text-muted-foreground">{url}</p>
  </div>
)

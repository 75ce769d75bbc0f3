import { EditorPaneSkeleton } from '@pages/features/documents/screen/editor-pane-skeleton'
import { PageSkeleton } from '@pages/foundation/kit/loading/page-skeleton'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MissingPage } from '@pages/workspace/page-frame/missing-page'
import type { Page } from '@pages/workspace/pages/page'
import { pageAt } from '@pages/workspace/pages/page-at'
import { PaneContext, type PaneId } from '@pages/workspace/pane'
import { Suspense, useMemo } from 'react'
import { LostFocusTaker } from '../lost-focus-taker'
import { PartBoundary } from '../part-boundary'
import { pageScreens } from './page-screens'

type PagePaneProps = {
  readonly url: string
  readonly paneId: PaneId
  readonly isActive: boolean
}

/** One pane with the page that its own url names. */
export function PagePane({ url, paneId, isActive }: PagePaneProps) {
  const { t } = useTranslation()
  const pane = useMemo(() => ({ paneId, isActive }), [paneId, isActive])
  const found = pageAt(url)
  if (!found) return <MissingPage title={t('workspace.split.noSuchPage')} detail={url} />
  const Screen = pageScreens[found.page.id]
  return (
    <PaneContext value={pane}>
      <PartBoundary path={url}>
        <Suspense fallback={<LoadingPage {...found} />}>
          <Screen parameter={found.parameter} />
          <LostFocusTaker key={url} />
        </Suspense>
      </PartBoundary>
    </PaneContext>
  )
}

type LoadingPageProps = { readonly page: Page; readonly parameter: string }

function LoadingPage({ page: { entity, skeleton: layout }, parameter }: LoadingPageProps) {
  if (entity === 'segment' || entity === 'concept') {
    return <EditorPaneSkeleton type={entity} id={Number(parameter)} />
  }
  const isDocument = layout === 'editor' || layout === 'folder'
  return isDocument ? <PageSkeleton layout={layout} /> : <RouteSkeleton layout={layout} />
}

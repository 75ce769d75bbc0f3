import { EditorPaneSkeleton } from '@pages/features/documents/screen/editor-pane-skeleton'
import { Button } from '@pages/foundation/kit/button'
import { PageSkeleton } from '@pages/foundation/kit/loading/page-skeleton'
import { RouteSkeleton } from '@pages/foundation/kit/loading/route-skeleton'
import { useTranslation } from '@pages/foundation/texts/translate'
import { MissingPage } from '@pages/workspace/page-frame/missing-page'
import type { Page } from '@pages/workspace/pages/page'
import { pageAt } from '@pages/workspace/pages/page-at'
import { PaneContext, type PaneId } from '@pages/workspace/pane'
import { useModuleSwitches } from '@pages/workspace/settings/use-module-switches'
import type { FeatureModuleId } from '@shared/preferences/feature-modules'
import { memo, type ReactNode, Suspense, useMemo } from 'react'
import { PartBoundary } from '../part-boundary'
import { pageScreens } from './page-screens'

type PagePaneProps = {
  readonly url: string
  readonly paneId: PaneId
  readonly isActive: boolean
}

/** One pane with the page that its own url names. */
export const PagePane = memo(function PagePane({ url, paneId, isActive }: PagePaneProps) {
  const { t } = useTranslation()
  const pane = useMemo(() => ({ paneId, isActive }), [paneId, isActive])
  const found = pageAt(url)
  if (!found) return <MissingPage title={t('workspace.split.noSuchPage')} detail={url} />
  const { id, moduleId } = found.page
  const Screen = pageScreens[id]
  return (
    <PaneContext value={pane}>
      <PartBoundary path={url}>
        <Suspense fallback={<LoadingPage {...found} />}>
          <ModulePage moduleId={moduleId}>
            <Screen parameter={found.parameter} />
          </ModulePage>
        </Suspense>
      </PartBoundary>
    </PaneContext>
  )
})

type ModulePageProps = { readonly moduleId?: FeatureModuleId; readonly children: ReactNode }

/** Tabs, links and the history still lead to pages of a module that is switched off. */
function ModulePage({ moduleId, children }: ModulePageProps) {
  const { t } = useTranslation()
  const { projectId, flags, isDisabled, switchModule } = useModuleSwitches()
  if (!moduleId || !projectId || flags[moduleId]) return children
  const module = t(`modules.items.${moduleId}.label`)
  return (
    <MissingPage title={t('modules.isOff', { module })}>
      <Button
        variant="secondary"
        size="sm"
        disabled={isDisabled}
        onClick={() => switchModule(moduleId, true)}
      >
        {t('modules.switchOn')}
      </Button>
    </MissingPage>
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

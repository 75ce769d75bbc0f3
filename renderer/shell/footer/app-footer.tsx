import { zenModeAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useLocation } from '@tanstack/react-router'
import { useAtomValue } from 'jotai'
import { EditorAppearanceMenu } from './editor-appearance-menu'
import { EditorZoomControl } from './editor-zoom-control'
import { StatusBar } from './status-bar'

/** The desk's lower edge: how the text on the page looks. */
export function AppFooter() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const isZen = useAtomValue(zenModeAtomFamily(projectId))
  const isConcept = useLocation({ select: ({ pathname }) => pathname.startsWith('/concepts/') })
  return (
    <footer hidden={isZen}>
      <StatusBar role="group" aria-label={t('footer.appStatusLabel')}>
        <div className="status-side">
          <EditorAppearanceMenu scope={isConcept ? 'concept' : 'segment'} />
          <EditorZoomControl />
        </div>
      </StatusBar>
    </footer>
  )
}

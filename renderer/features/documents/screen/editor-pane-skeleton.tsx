import { useEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { PageSkeleton } from '@pages/foundation/kit/loading/page-skeleton'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useSidebarWidth } from '@pages/workspace/panels/sidebar-width'
import { requestTextFocus } from '@pages/workspace/typing/typed-ahead'
import { useIsZenShown } from '@pages/workspace/window/zen-mode'
import { entityPath } from '@shared/content/entity-path'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useIsDocumentPanelOpen } from '../inspector/use-document-panel'

/** The frame of a segment or concept that is loading, laid out like the page about to appear. */
export function EditorPaneSkeleton({ type: kind, id }: DocumentOwner) {
  const { data: preferences } = useEditorViewPreferences(useOpenProjectId())
  const isZen = useIsZenShown() && kind === 'segment'
  const isPanelOpen = useIsDocumentPanelOpen(kind)
  const { width } = useSidebarWidth(kind)
  return (
    <PageSkeleton
      // clicking the placeholder focuses the text once it has loaded
      onPointerDown={() => requestTextFocus({ path: entityPath(kind, id) })}
      sidebarOpen={isPanelOpen && !isZen}
      sidebarWidth={width}
      editorWidth={preferences?.[`${kind}Appearance`].widthPx}
      zenMode={isZen}
    />
  )
}

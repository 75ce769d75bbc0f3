import { useEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { PageSkeleton } from '@pages/foundation/kit/page-skeleton'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useIsZenShown } from '@pages/workspace/zen-mode'
import type { DocumentKind } from '@shared/content/rich-content'

/** The frame of a segment or concept that is loading, laid out like the page about to appear. */
export function EditorPaneSkeleton({ kind }: { readonly kind: DocumentKind }) {
  const { data: preferences } = useEditorViewPreferences(useOpenProjectId())
  const isZen = useIsZenShown()
  return (
    <PageSkeleton
      sidebarOpen={false}
      editorWidth={preferences?.[`${kind}Appearance`].widthPx}
      zenMode={kind === 'segment' && isZen}
    />
  )
}

/*
 * Lays out the text and the controls around it, handing the same `editor` instance to each part.
 * The outline, menus and proofing layer wait for `useIsDrawn`, while the link preview, search
 * toolbar and page are there from the first render. Without `editable` the menus are gone and
 * replacing is off, but search and proofing remain. The memo compares props by identity, so a
 * callback created anew in the parent's render would draw all of this again.
 */
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { memo, Suspense } from 'react'
import { EditorMenus } from '../menus/editor-menus'
import { LinkHoverPreview } from '../menus/links/link-hover-preview'
import { EditorDocumentOutline } from '../outline/editor-document-outline'
import { useTextLanguage } from '../proofing/use-text-language'
import { SearchToolbar } from '../search/search-toolbar'
import { EditorPage } from './editor-page'
import type { EditorMenuProps } from './editor-props'
import type { EditorSearch } from './use-editor-search'
import { useIsDrawn } from './use-is-drawn'

/**
 * Loaded through a dynamic import. If it suspends, the `Suspense` around it, which has no
 * fallback, shows nothing in its place and keeps the text and the menus standing.
 */
const EditorProofingLayer = onDemand(
  () => import('../proofing/editor-proofing-layer'),
  module => module.EditorProofingLayer,
)

type Props = EditorMenuProps & {
  /**
   * Open state and focus trigger flow from here into the toolbar, which reports back through
   * `setOpen`.
   */
  readonly search: EditorSearch
  readonly searchToolbarContainer?: HTMLElement | null
  readonly editable: boolean
  readonly isCompact: boolean
  readonly showDocumentOutline: boolean
  readonly showBubbleMenu: boolean
  readonly showFormattingBubbleMenu: boolean
}

/**
 * The editor view with its outline, menus, link preview and search toolbar. Memoized: each save renders the
 * editor, and none of these shows what is stored.
 */
export const EditorChrome = memo(function EditorChrome({
  search,
  searchToolbarContainer,
  editable,
  isCompact,
  showDocumentOutline,
  showBubbleMenu,
  showFormattingBubbleMenu,
  ...menuProps
}: Props) {
  // `editor` stays inside `menuProps`, so that one spread gives `EditorMenus` the full set.
  const { editor } = menuProps
  const isDrawn = useIsDrawn()
  const language = useTextLanguage(editor)
  return (
    <>
      {isDrawn && (
        <>
          {showDocumentOutline && <EditorDocumentOutline editor={editor} />}
          {editable && (
            <EditorMenus
              {...menuProps}
              isCompact={isCompact}
              showBubbleMenus={showBubbleMenu}
              showFormattingToolbar={showFormattingBubbleMenu}
            />
          )}
          <Suspense>
            <EditorProofingLayer
              editor={editor}
              projectId={menuProps.projectId}
              editable={editable}
              language={language}
              onSplitAtCaret={menuProps.onSplitAtCaret}
            />
          </Suspense>
        </>
      )}
      {/* at once, or the first press on a name would do nothing */}
      <LinkHoverPreview editor={editor} projectId={menuProps.projectId} />
      <SearchToolbar
        editor={editor}
        open={search.isOpen}
        focusTrigger={search.focusTrigger}
        onOpenChange={search.setOpen}
        container={searchToolbarContainer}
        replaceEnabled={editable}
      />
      <EditorPage editor={editor} />
    </>
  )
})

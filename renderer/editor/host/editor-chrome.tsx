import { BlockDragHandle } from '../menus/block-handle/block-drag-handle'
import { EditorMenus } from '../menus/editor-menus'
import { LinkHoverPreview } from '../menus/links/link-hover-preview'
import { SlashMenu } from '../menus/slash/slash-menu'
import { EditorDocumentOutline } from '../outline/editor-document-outline'
import { SearchToolbar } from '../search/search-toolbar'
import { EditorPage } from './editor-page'
import type { EditorMenuProps } from './editor-props'
import type { EditorSearch } from './use-editor-search'

type Props = EditorMenuProps & {
  readonly search: EditorSearch
  readonly searchToolbarContainer?: HTMLElement | null
  readonly editable: boolean
  readonly showDocumentOutline: boolean
  readonly showBubbleMenu: boolean
  readonly showFormattingBubbleMenu: boolean
}

/** The text, and all that stands around it. */
export function EditorChrome({
  search,
  searchToolbarContainer,
  editable,
  showDocumentOutline,
  showBubbleMenu,
  showFormattingBubbleMenu,
  ...menuProps
}: Props) {
  const { editor } = menuProps
  return (
    <>
      {showDocumentOutline && <EditorDocumentOutline editor={editor} />}
      {showBubbleMenu && editable && (
        <EditorMenus {...menuProps} showFormattingToolbar={showFormattingBubbleMenu} />
      )}
      {editable && 'slashCommand' in editor.storage && (
        <>
          <BlockDragHandle editor={editor} />
          <SlashMenu editor={editor} projectId={menuProps.projectId} />
        </>
      )}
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
}

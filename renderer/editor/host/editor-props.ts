import type { SavedDocumentHead } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { EditorPreferences } from '@shared/preferences/editor-preferences-for-scope'
import type { ParagraphIndentRule } from '@shared/typography/paragraph-indent-types'
import type { Editor } from '@tiptap/core'
import type { CSSProperties, ReactNode } from 'react'

export type EditedEntity = {
  readonly type: 'segment' | 'concept' | 'folder'
  readonly id: number
}

/** Props of every menu and toolbar: the editor, its document, and callbacks into the screen. */
export type EditorMenuProps = {
  readonly editor: Editor
  readonly projectId: number | null
  readonly currentEntity?: EditedEntity
  readonly noteAnchorsLocked?: boolean
  readonly onOpenImageSelector?: () => void
  readonly onSplitSegment?: (name?: string) => void
  /** Moves the text after the caret into a new segment. */
  readonly onSplitAtCaret?: () => void
  /** Sets the default font size for documents of this kind. */
  readonly onDefaultFontSizeChange?: (sizePx: number) => void
}

export type ParagraphIndent = {
  readonly rule: ParagraphIndentRule
  readonly defaultTextAlign: string
}

export type HistoryAvailability = { readonly canUndo: boolean; readonly canRedo: boolean }

export type EditorContentProps = {
  /** Editors with the same key show one text, which is saved under it. */
  readonly saveKey?: string
  /** As it is stored. What was written since and is not stored yet comes from the save registry. */
  readonly content?: RichContentNode | null
  readonly contentHash?: string | null
  /** The branch and revision of `content`. */
  readonly documentHead?: SavedDocumentHead | null
  /** Forces a title block at the top; this text is its fallback while empty. */
  readonly requiredTitle?: string
  /** Rendered beside the title. */
  readonly headingActions?: ReactNode
}

export type EditorEvents = {
  readonly onUpdate?: (editor: Editor) => void
  readonly onEditorReady?: (editor: Editor | null) => void
  readonly onBlurContent?: (getDocument: () => RichContentNode, countWords: () => number) => void
  readonly onHistoryChange?: (history: HistoryAvailability) => void
}

export type RichTextEditorProps = EditorContentProps &
  EditorEvents &
  Omit<EditorMenuProps, 'editor' | 'projectId'> & {
    /**
     * After each edit of the writer's. `getDocument` turns the text into JSON, which costs a long text
     * several milliseconds: ask for it after a pause, not at every key.
     */
    readonly onChange?: (getDocument: () => RichContentNode) => void
    /** The writer's preferences. All of them may change while the editor is open. */
    readonly preferences?: EditorPreferences
    /** The colour of the page behind the text, on which speakers' colours must be readable. */
    readonly dialogueSurfaceColor?: string | null
    readonly zenMode?: boolean
    readonly projectId?: number | null
    readonly placeholder?: string
    readonly editable?: boolean
    readonly autoFocus?: boolean
    readonly className?: string
    readonly style?: CSSProperties
    readonly variant?: 'full' | 'compact'
    readonly paragraphIndent?: ParagraphIndent
    readonly showDocumentOutline?: boolean
    readonly showBubbleMenu?: boolean
    readonly showFormattingBubbleMenu?: boolean
    readonly searchToolbarContainer?: HTMLElement | null
    /** Rendered beside the text, with its editor. */
    readonly children?: (editor: Editor) => ReactNode
  }

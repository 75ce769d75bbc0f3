import type { RichContentNode } from '@shared/content/rich-content'
import type { ParagraphIndentRule } from '@shared/typography/paragraph-indent-types'
import type { Editor } from '@tiptap/core'
import type { CSSProperties, ReactNode } from 'react'
import type { TextBase } from '../saves/save-session'

export type EditedEntity = {
  readonly type: 'segment' | 'concept' | 'folder'
  readonly id: number
}

/** What menus and toolbars know besides the editor itself: where it stands, and what its screen can do. */
export type EditorMenuProps = {
  readonly editor: Editor
  readonly projectId: number | null
  readonly currentEntity?: EditedEntity
  readonly noteAnchorsLocked?: boolean
  readonly onOpenImageSelector?: () => void
  readonly onSplitSegment?: (name?: string) => void
  /** Makes a size in pixels the one that texts of this kind have by themselves. */
  readonly onDefaultFontSizeChange?: (sizePx: number) => void
}

export type ParagraphIndent = {
  readonly rule: ParagraphIndentRule
  readonly defaultTextAlign: string
}

export type HistoryAvailability = { readonly canUndo: boolean; readonly canRedo: boolean }

/** How the writer wants to write; all of it may change while the editor is open. */
export type WritingModes = {
  readonly typewriterMode?: boolean
  readonly typewriterBlur?: boolean
  readonly typewriterBlurPx?: number
  /** Writing that only goes forward. */
  readonly quillwardMode?: boolean
  readonly dimMode?: boolean
  readonly dimScope?: 'block' | 'sentence'
  readonly zenMode?: boolean
}

export type EditorContentProps = {
  readonly content?: RichContentNode | null
  readonly contentHash?: string | null
  /** The revision that `content` is, on its branch. */
  readonly documentHead?: TextBase | null
  /** Makes the document open with a title, which reads so when it is empty. */
  readonly requiredTitle?: string
  /** Controls that stand beside the title. */
  readonly headingActions?: ReactNode
}

export type EditorEvents = {
  readonly onUpdate?: (editor: Editor) => void
  readonly onEditorReady?: (editor: Editor | null) => void
  readonly onBlurContent?: (document: RichContentNode, wordCount: number) => void
  readonly onHistoryChange?: (history: HistoryAvailability) => void
}

export type RichTextEditorProps = EditorContentProps &
  EditorEvents &
  WritingModes &
  Omit<EditorMenuProps, 'editor' | 'projectId'> & {
    /**
     * After each edit of the writer's. `getDocument` turns the text into JSON, which costs a long text
     * several milliseconds: ask for it after a pause, not at every key.
     */
    readonly onChange?: (getDocument: () => RichContentNode) => void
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
  }

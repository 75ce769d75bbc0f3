/*
 * Puts together the lists of Tiptap extensions for three kinds of text: the full editor, the
 * compact one and text that is only read. The two that can be edited start from the same list made
 * by `writing`, which the full editor then alters by node name and lengthens with title, slash and
 * dialogue extensions. The read-only list is built apart, from the content nodes and a few
 * extensions for display, links and copying. Options pass from the builders into `configure`
 * calls.
 */
import type { SubscribeMentionDisplay } from '@pages/foundation/data/mentions/entity-display'
import type { Extensions, Node as TiptapNode } from '@tiptap/core'
import { Dropcursor, Gapcursor, Placeholder } from '@tiptap/extensions'
import { ConversationFocus, DialogueHighlight } from '../dialogue/dialogue-highlight'
import { DialogueIdentity } from '../dialogue/dialogue-identity'
import { DialogueSpeakerInteraction } from '../dialogue/speaker-interaction'
import { DialogueSuggestion } from '../dialogue/speaker-suggestion'
import type { ParagraphIndent } from '../host/editor-props'
import type { PlaceStore } from '../host/place-store'
import { AddedSpace } from '../mentions/added-space'
import { LinkNumbers } from '../mentions/link-numbers'
import { ConceptLinkSuggestions } from '../mentions/link-suggestions'
import { MentionDisplays } from '../mentions/mention-displays'
import { MentionTrigger } from '../menus/mention/mention-trigger'
import { SlashCommand } from '../menus/slash/slash-command'
import { LazyCodeHighlight } from '../nodes/code-block/lazy-code-highlight'
import { entityHeadingView } from '../nodes/entity-heading-view'
import { SharedSteps } from '../saves/shared-steps'
import { FindAndReplace } from '../search/find-and-replace'
import { BlockIdentity } from './blocks/block-identity'
import { DetailsEditing } from './blocks/details'
import { DividerEditing } from './blocks/divider'
import { ListsInCells } from './blocks/each-cell'
import { ItemsAsBlocks } from './blocks/items-as-blocks'
import { NamesAsWords } from './blocks/names-as-words'
import { TableEditing } from './blocks/table'
import { ListKeys, TaskListEditing } from './blocks/task-list'
import { besideSpeech, drawnBy, editorContent } from './editor-content'
import { BlockSpacingCommands } from './formatting/block-spacing'
import { DropCapCommands } from './formatting/drop-cap'
import { FirstLineIndent } from './formatting/first-line-indent'
import { RightToLeftText } from './formatting/right-to-left-text'
import { TextAlignCommands } from './formatting/text-align'
import { TextStyleCommands } from './formatting/text-style'
import { CaretToStart } from './keys/caret-to-start'
import { EnterKey } from './keys/enter-key'
import { ScrollToCaret } from './keys/scroll-to-caret'
import { SelectionBoundaryDelete } from './keys/selection-boundary-delete'
import { StagedSelectAll } from './keys/staged-select-all'
import { StepIntoBlock } from './keys/step-into-block'
import { TabKey } from './keys/tab-key'
import { TypeAfterNode } from './keys/type-after-node'
import { TypeAfterReference } from './keys/type-after-reference'
import { TypeAfterShownWords } from './keys/type-after-shown-words'
import { UndoKeys } from './keys/undo-keys'
import { MarkedRanges } from './marked-ranges'
import { ActiveParagraphFocus, type ParagraphFocus } from './modes/active-paragraph-focus'
import { QuillwardMode } from './modes/quillward-mode'
import { CopiedText } from './paste/copied-text'
import { PasteAndDrop } from './paste/paste-and-drop'
import { FollowCut } from './paste/paste-back'
import type { StorePicture } from './paste/pictures'
import { PlainTextPaste } from './paste/plain-text-paste'
import { DragBetweenTexts } from './pointer/drag-between-texts'
import { LinkClicks } from './pointer/link-clicks'
import { QuickDrag } from './pointer/quick-drag'
import { SelectPastEdge } from './pointer/select-past-edge'
import { WordCount } from './text-stats'
import { TitleBlock } from './title/title-block'

/** What extensions need from the editor's host. The functions are called each time, never cached. */
export type EditorExtensionOptions = {
  /**
   * Meant for empty nodes other than the title and code, which the Placeholder function below
   * answers separately.
   */
  readonly placeholder: string
  /** A project's number names another one in another workspace. */
  readonly getProjectUuid: () => string | null
  /**
   * Reaches MentionDisplays under the shorter name `subscribe`; the read-only builder takes the
   * same function as its sole argument.
   */
  readonly subscribeMentionDisplay?: SubscribeMentionDisplay
  /**
   * Goes to PasteAndDrop alone, which the read-only list does not have.
   */
  readonly storePicture?: StorePicture
  /** Forces a title block at the top; this text is its fallback while empty. */
  readonly requiredTitle?: string
  /** Entries about the world have more lists than speeches. */
  readonly isStory?: boolean
  /** Where the screen's controls beside the title are drawn. */
  readonly headingActions?: PlaceStore
  /**
   * Configures QuillwardMode rather than adding or removing it: the extension is in the list of
   * both editors either way.
   */
  readonly quillwardMode?: boolean
  readonly paragraphFocus?: ParagraphFocus
  /**
   * Only the starting value: `setParagraphIndentSettings` can replace it later in a running
   * editor. Left out, the defaults of FirstLineIndent hold, rule 'none' and text aligned left. The
   * read-only list starts from those defaults too, because it adds FirstLineIndent without
   * configuring it.
   */
  readonly paragraphIndent?: ParagraphIndent
}

/** The editor of chapters and of entries about the world. */
export const buildFullEditorExtensions = (options: EditorExtensionOptions): Extensions => [
  ...writing(options).map(extension => {
    // Only a story gets the bullet list as `besideSpeech` makes it. When `isStory` is false or
    // absent, the list falls through to the next return and stays as it is.
    if (extension.name === 'bulletList' && options.isStory) return besideSpeech(extension)
    return extension.name === 'entityHeading'
      ? drawnBy(entityHeadingView(options.headingActions))(extension)
      : extension
  }),
  ...title(options),
  SlashCommand,
  DialogueSpeakerInteraction,
  DialogueSuggestion,
  ConversationFocus,
]

/** The small editor of notes. */
export const buildCompactEditorExtensions = (options: EditorExtensionOptions): Extensions =>
  writing(options).map(extension =>
    extension === TabKey ? TabKey.configure({ passesThrough: true }) : extension,
  )

/** Text that is only read. */
export const buildReadOnlyEditorExtensions = (subscribe?: SubscribeMentionDisplay): Extensions => [
  ...editorContent,
  MentionDisplays.configure({ subscribe }),
  FirstLineIndent,
  RightToLeftText,
  LazyCodeHighlight,
  LinkClicks,
  CopiedText,
]

/** In a text without a title, a title that is pasted becomes a heading. */
const withoutPastedTitle: Extensions = editorContent.map(extension =>
  extension.name === 'entityHeading'
    ? (extension as TiptapNode).extend({ parseHTML: () => [] })
    : extension,
)

/**
 * The base of both editors that can be changed. Without `requiredTitle` the title node stays in
 * the schema and loses only its parse rules, so a title can still stand in content given as nodes,
 * while HTML no longer produces one. The test is for undefined, as in `title`, so in the full
 * editor the parse rules and TitleBlock come and go together.
 */
const writing = (options: EditorExtensionOptions): Extensions => [
  SharedSteps,
  ...(options.requiredTitle === undefined ? withoutPastedTitle : editorContent),
  ...formatting(options),
  ...keys,
  ...modes(options),
  ...mentions(options),
  DialogueHighlight,
  DialogueIdentity,
  BlockIdentity,
  ItemsAsBlocks,
  ListsInCells,
  NamesAsWords,
  WordCount,
  UndoKeys,
  Dropcursor.configure({ width: 2 }),
  Gapcursor,
  Placeholder.configure({
    // The title's text is read from storage at each call, not taken from the options, so a change
    // made there shows without building the list again. Where TitleBlock is not in the list, as in
    // the compact editor, there may be no such storage, hence the optional access and the empty
    // fallback.
    placeholder: ({ editor, node }) => {
      if (node.type.name === 'entityHeading') return editor.storage.titleBlock?.fallbackTitle ?? ''
      // in code a slash opens no commands
      return node.type.spec.code ? '' : options.placeholder
    },
  }),
  FindAndReplace,
  MarkedRanges,
  TableEditing,
  DividerEditing,
  FollowCut,
  PasteAndDrop.configure({
    getProjectUuid: options.getProjectUuid,
    storePicture: options.storePicture,
    isStory: options.isStory,
  }),
  CopiedText,
  LazyCodeHighlight,
  LinkClicks,
]

/**
 * `configure` without a value keeps the extension's defaults, so an absent `paragraphIndent` needs
 * no check here.
 */
const formatting = ({ paragraphIndent }: EditorExtensionOptions): Extensions => [
  TextStyleCommands,
  TextAlignCommands,
  BlockSpacingCommands,
  DropCapCommands,
  FirstLineIndent.configure(paragraphIndent),
  RightToLeftText,
]

/**
 * The read-only list configures MentionDisplays without `getProjectUuid`, so code in that
 * extension cannot count on having it.
 */
const mentions = ({
  subscribeMentionDisplay: subscribe,
  getProjectUuid,
}: EditorExtensionOptions): Extensions => [
  MentionDisplays.configure({ subscribe, getProjectUuid }),
  MentionTrigger,
  ConceptLinkSuggestions,
  AddedSpace,
  LinkNumbers,
]

/**
 * A constant, since none of these takes anything from the host. TabKey has to stand here as the
 * imported object itself: the compact editor finds it with `===` to set `passesThrough`, and a
 * configured copy would slip past that comparison. Tiptap takes extensions of equal priority in
 * list order, so moving an entry can change which one gets a key first.
 */
const keys: Extensions = [
  ScrollToCaret,
  SelectionBoundaryDelete,
  StepIntoBlock,
  EnterKey,
  TypeAfterNode,
  TypeAfterReference,
  TypeAfterShownWords,
  CaretToStart,
  StagedSelectAll,
  QuickDrag,
  SelectPastEdge,
  DragBetweenTexts,
  PlainTextPaste,
  TabKey,
  ListKeys,
  TaskListEditing,
  DetailsEditing,
]

/**
 * Both extensions stay in the list whatever the options say, so neither mode changes which
 * extensions are loaded.
 */
const modes = ({ quillwardMode, paragraphFocus }: EditorExtensionOptions): Extensions => [
  QuillwardMode.configure({ enabled: quillwardMode }),
  ActiveParagraphFocus.configure(paragraphFocus),
]

/**
 * Spread into the full editor's list, so an empty array adds nothing.
 */
const title = ({ requiredTitle: fallbackTitle }: EditorExtensionOptions): Extensions =>
  fallbackTitle === undefined ? [] : [TitleBlock.configure({ fallbackTitle })]

import { richContentExtensions } from '@shared/content/schema/rich-content-schema'
import {
  type AnyExtension,
  type Extensions,
  getExtensionField,
  type InputRule,
  isActive,
  type Mark,
  type NodeConfig,
  type PasteRule,
  type Node as TiptapNode,
} from '@tiptap/core'
import { ReactNodeViewRenderer } from '@tiptap/react'
import { shownMentionLabel } from '../mentions/mention-displays'
import { CodeBlockNodeView } from '../nodes/code-block/code-block-view'
import { DecorationNodeView } from '../nodes/decoration/decoration-view'
import { detailsView } from '../nodes/details-view'
import { DividerNodeView } from '../nodes/divider-view'
import { ImageNodeView } from '../nodes/image/image-view'
import { mentionView } from '../nodes/mention-view'
import { taskItemView } from '../nodes/task-item-view'
import { inEachCell } from './blocks/each-cell'
import { toggleQuotation } from './blocks/toggle-quotation'
import type { LibraryPaste, Paste } from './paste/handlers'

/** All nodes and marks that a document may hold, as plain HTML. */
export const storedContent: Extensions = richContentExtensions.flatMap(extension =>
  extension.name === 'starterKit' ? partsOfKit(extension) : [extension],
)

/** The standard nodes and marks one by one, so that each can be drawn in its own way. */
export function partsOfKit(kit: AnyExtension): Extensions {
  const { name, options, storage } = kit
  const addExtensions = getExtensionField<() => Extensions>(kit, 'addExtensions', {
    name,
    options,
    storage,
  })
  return addExtensions()
}

/** How a node is drawn where plain HTML is not enough. */
type View = ReturnType<NonNullable<NodeConfig['addNodeView']>>

export const drawnBy = (view: View) => (stored: AnyExtension) =>
  (stored as ReturnType<typeof Object.create>).extend({ addNodeView: () => view })

type RuleProps = Pick<Parameters<InputRule['handler']>[0], 'match' | 'range' | 'state'>
type RuleHandler = (props: RuleProps) => ReturnType<InputRule['handler']>

function onlyWhere<Rule extends InputRule | PasteRule>(
  isMeant: (props: RuleProps) => boolean,
  rule: Rule,
): Rule {
  const handler = rule.handler as RuleHandler
  const strict: RuleHandler = props => (isMeant(props) ? handler(props) : undefined)
  return Object.assign(rule, { handler: strict })
}

/**
 * Limits the rules for "*" and the like to markers that touch a word. In "2 * 3 * 4" they would remove the asterisks.
 * @workaround @tiptap/core 3.35.3
 */
const besideWords = <Rule extends InputRule | PasteRule>(rule: Rule): Rule =>
  onlyWhere(({ match }) => !/^\s|\s$/.test(match.at(-1) ?? ''), rule)

const markedBesideWords = (stored: AnyExtension) =>
  (stored as Mark).extend({
    addInputRules() {
      return this.parent?.().map(besideWords) ?? []
    },
    addPasteRules() {
      return this.parent?.().map(besideWords) ?? []
    },
  })

/**
 * Links are opened by the program, never by the page. Only text that the writer links becomes a link, and pasted text
 * that is clearly an address: "the room.It was late" only lacks a space.
 */
const LINK_OPTIONS = {
  openOnClick: false,
  defaultProtocol: 'https',
  autolink: false,
  shouldAutoLink: (words: string) => /^(https?:\/\/|www\.)/i.test(words),
}

declare module '@tiptap/core' {
  interface Storage extends Record<LibraryPaste, { handlePaste: Paste }> {}
}

/** Moves the paste handler of a Tiptap extension to its storage, for the list in `PasteAndDrop`. */
const pastedInOrder = (stored: AnyExtension) =>
  (stored as TiptapNode).extend({
    addProseMirrorPlugins() {
      const plugins = this.parent?.() ?? []
      for (const { props } of plugins) {
        // Tiptap runs this once more for each `extend` and `configure`
        this.storage.handlePaste = props.handlePaste ?? this.storage.handlePaste
        props.handlePaste = undefined
      }
      return plugins
    },
  })

/** "1." begins a list, and another number goes on with the one above. "3. März" is a date. */
const numbered = (stored: AnyExtension) =>
  (stored as TiptapNode).extend({
    addInputRules() {
      return this.parent?.().map(rule => onlyWhere(isNextNumber, rule)) ?? []
    },
  })

function isNextNumber({ match, range, state }: RuleProps): boolean {
  const block = state.doc.resolve(range.from)
  const above = block.node(-1).children.slice(0, block.index(-1))
  const list = above.findLast(({ type }) => type.name === 'orderedList')
  const next = list ? list.attrs.start + list.childCount : 1
  return [1, next].includes(Number(match[1]))
}

/** For stories: "* " begins a list, and "- " is a dash, with which speeches begin in many languages. */
export const besideSpeech = (stored: AnyExtension) =>
  (stored as TiptapNode).extend({
    addInputRules() {
      return this.parent?.().map(rule => onlyWhere(({ match }) => match[1] !== '-', rule)) ?? []
    },
  })

/**
 * Where no quotation can begin, as in the title, the shortcut is still handled. Otherwise Ctrl+Shift+B would match the
 * shortcut for bold.
 * @workaround prosemirror-keymap 1.2.3
 */
const quotable = (stored: AnyExtension) =>
  (stored as TiptapNode).extend({
    addCommands() {
      const toggle = inEachCell(state => isActive(state, 'blockquote'), toggleQuotation)
      return { ...this.parent?.(), toggleBlockquote: () => toggle }
    },
    addKeyboardShortcuts() {
      return { 'Mod-Shift-b': () => this.editor.commands.toggleBlockquote() || true }
    },
  })

/**
 * Ctrl+E centres lines in word processors. As code, selected words would lose their italics, notes and speakers, and
 * the same key again doesn't bring them back.
 */
const withoutShortcut = (stored: AnyExtension) =>
  (stored as Mark).extend({ addKeyboardShortcuts: () => ({}) })

/**
 * What nodes and marks do on screen, by name. Each extends the one of the stored document, so that
 * every editor reads and writes exactly what the database holds.
 */
const onScreen: ReadonlyMap<string, (stored: AnyExtension) => AnyExtension> = new Map([
  ...['bold', 'italic', 'strike', 'highlight'].map(name => [name, markedBesideWords] as const),
  ['blockquote', quotable],
  ['code', withoutShortcut],
  [
    'codeBlock',
    (stored: AnyExtension) =>
      drawnBy(ReactNodeViewRenderer(CodeBlockNodeView))(pastedInOrder(stored)),
  ],
  ['decoration', drawnBy(ReactNodeViewRenderer(DecorationNodeView))],
  ['details', drawnBy(detailsView)],
  [
    'entityMention',
    (stored: AnyExtension) =>
      (drawnBy(mentionView)(stored) as TiptapNode).extend({
        renderText({ node }) {
          return shownMentionLabel(this.editor, node.attrs)
        },
      }),
  ],
  ['horizontalRule', drawnBy(ReactNodeViewRenderer(DividerNodeView))],
  ['image', drawnBy(ReactNodeViewRenderer(ImageNodeView))],
  ['orderedList', (stored: AnyExtension) => numbered(pastedInOrder(stored))],
  ['taskItem', drawnBy(taskItemView)],
  ['link', (stored: AnyExtension) => pastedInOrder(stored).configure(LINK_OPTIONS)],
])

/** The same nodes and marks, as editors show them. */
export const editorContent: Extensions = storedContent.map(
  stored => onScreen.get(stored.name)?.(stored) ?? stored,
)

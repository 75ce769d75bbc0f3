/*
 * Offers a speaker for a passage that the writer has just finished, and sets it when the offer is
 * accepted. Each transaction passes through `apply`, which makes, keeps or drops the offer in the
 * plugin's state; `decorate` draws that state and `handleKey` turns keys into changes of it. Keys,
 * timer and DOM events change it only by dispatching metadata, which `apply` merges. The
 * candidates come from the speaker session, and without one nothing is offered.
 */
import { translate } from '@pages/foundation/texts/translate'
import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import {
  createInlineSuggestionWidget,
  cycled,
  type Direction,
  handleInlineSuggestionKey,
  isTypedInput,
  mayTakeTab,
  revealAfterPause,
} from '../suggestions/inline-suggestion'
import { type DialogueRange, findSuggestableDialogueRange } from './dialogue-range'
import { assignCandidate, speakerSessionOf } from './speaker-session'

/**
 * The positions in `range` are never mapped. That works because an edit replaces or drops the
 * offer, except for appended transactions that keep the document's size.
 */
type Offer = {
  readonly range: DialogueRange
  readonly index: number
  readonly direction: Direction
  readonly isVisible: boolean
}

type State = {
  readonly offer: Offer | null
  /** Where the passage starts that the writer has dismissed with Escape. */
  readonly ignored: number | null
}

const key = new PluginKey<State>('dialogueSuggestion')

/** Offers a speaker for the passage that the writer has just finished. */
export const DialogueSuggestion = Extension.create({
  name: 'dialogueSuggestion',
  priority: 1201,

  addProseMirrorPlugins() {
    const { editor } = this
    const current = () => key.getState(editor.state)?.offer
    // Dispatches only when there is an offer, so an ordinary blur causes no transaction.
    const withdraw = () => void (current() && change(editor, { offer: null }))
    return [
      new Plugin<State>({
        key,
        state: { init: () => ({ offer: null, ignored: null }), apply },
        // Only a hidden offer waits for the pause. Quoted passages are shown from the start, while
        // one after a dash may go on with another sentence.
        view: () =>
          revealAfterPause(
            () => current()?.isVisible === false && current(),
            () => change(editor, { offer: { ...current()!, isVisible: true } }),
          ),
        props: {
          decorations: decorate,
          handleKeyDown: (_, event) => handleKey(editor, current(), event),
          handleDOMEvents: { blur: withdraw, compositionstart: withdraw },
        },
      }),
    ]
  },
})

const change = ({ view }: Editor, next: Partial<State>) =>
  view.dispatch(view.state.tr.setMeta(key, next))

function apply(tr: Transaction, state: State, previous: EditorState, after: EditorState): State {
  const next: Partial<State> | undefined = tr.getMeta(key)
  if (next) return { ...state, ...next }
  if (!tr.docChanged) return tr.selectionSet && state.offer ? { ...state, offer: null } : state
  // With -1, text inserted right at the start of the passage doesn't move the position, so it
  // still matches the passage. If the character before it is deleted, the dismissal is forgotten.
  const mapped = state.ignored === null ? null : tr.mapping.mapResult(state.ignored, -1)
  const ignored = mapped && !mapped.deleted ? mapped.pos : null
  // appended transactions that only update ids and marks move nothing
  if (tr.getMeta('appendedTransaction') && tr.doc.nodeSize === tr.before.nodeSize) {
    return { ...state, ignored }
  }
  // The session is read from the previous state, which is complete; `after` is still being built
  // while plugins apply a transaction.
  const isOn = speakerSessionOf(previous)?.suggestionsEnabled
  const range = isOn && isTypedInput(tr) && mayTakeTab(after) ? findFinished(tr, previous) : null
  if (!range || range.from === ignored) return { offer: null, ignored }
  return { ignored, offer: { range, index: 0, direction: 1, isVisible: isQuoted(tr.doc, range) } }
}

/** At the caret; after Enter, also in the block that was left. */
function findFinished({ doc, selection, mapping }: Transaction, previous: EditorState) {
  // After Enter, -1 keeps the old caret at the end of the block that was left instead of moving it
  // into the new one. Leaving a block finishes its speech, so there “—Hola” needs no full stop.
  const left = doc.resolve(mapping.map(previous.selection.from, -1))
  return (
    findSuggestableDialogueRange(doc, selection.from) ??
    (left.sameParent(selection.$from) ? null : findSuggestableDialogueRange(doc, left.pos, true))
  )
}

/**
 * At the end of a block, `to + 1` only steps over the closing token and the text is empty.
 */
const isQuoted = (doc: Node, { to }: DialogueRange) => /["”]/.test(doc.textBetween(to, to + 1))

/**
 * Returning false leaves the key to other handlers, as happens while the picker is open.
 */
function handleKey(editor: Editor, offer: Offer | null | undefined, event: KeyboardEvent): boolean {
  const session = speakerSessionOf(editor.state)
  if (!offer || !session?.suggestionsEnabled || session.pickerOpen) return false
  const { range, index, isVisible } = offer
  const count = session.candidates.length
  const cycle = (direction: Direction) =>
    change(editor, { offer: { ...offer, direction, index: cycled(index, direction, count) } })
  // Accepting needs a candidate at the index, which is missing when the list is empty or has
  // become shorter. Cycling needs at least two.
  return handleInlineSuggestionKey(editor.view, event, {
    isVisible,
    accept: index < count ? () => assignCandidate(editor, index, range) : undefined,
    cycle: count > 1 ? cycle : undefined,
    // Remembers the start of the passage, so that more typing in it doesn't bring the offer back.
    dismiss: () => change(editor, { offer: null, ignored: range.from }),
    // the edit or the move of the caret withdraws the offer; a widget that goes sooner costs a redraw
    onOtherKey: () => event.key.length > 1 && change(editor, { offer: null }),
  })
}

function decorate(state: EditorState) {
  const offer = key.getState(state)?.offer
  const session = speakerSessionOf(state)
  if (!offer?.isVisible || !session?.suggestionsEnabled || session.pickerOpen) return null
  const { range, index, direction } = offer
  const labels = session.candidates.map(({ name }) => name)
  const name = labels[index]
  const draw = () =>
    createInlineSuggestionWidget({
      labels,
      selectedIndex: index,
      direction,
      completion: name ? ` · ${name}` : '',
      ariaLabel: name
        ? translate('editor.dialogueSpeaker.suggestion', { name })
        : translate('editor.dialogueSpeaker.choose'),
      onPick: () => session.onPick(range),
    })
  // Stands behind the closing mark: for “Go” at 2 to 4 that is 5, while a passage after a dash has
  // it right at its end. The empty `marks` keep the widget out of the speaker mark, and an
  // unchanged `key` lets the view keep the drawn element.
  const widget = Decoration.widget(range.to + Number(isQuoted(state.doc, range)), draw, {
    side: 1,
    marks: [],
    stopEvent: () => true,
    key: `suggestion:${range.from}:${range.to}:${index}:${labels.join()}`,
  })
  return DecorationSet.create(state.doc, [widget])
}

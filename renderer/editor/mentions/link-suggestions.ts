/*
 * Watches the text before the caret and offers to turn it into a mention of a concept. Document
 * changes run through `apply`, which keeps the state of a single plugin: `search` collects the
 * matches and stores them as hidden, a pause in typing makes them visible, `decorate` draws them,
 * and `handleKey` accepts, cycles or dismisses them. Whatever comes from outside the text, such as
 * new names, a blur or the end of a composition, reaches `apply` as an action in the metadata of a
 * transaction. Names have to be set with `setSuggestedNames` before anything can be found.
 */
import type {
  ConceptLinkLookup,
  ConceptLinkMatch,
} from '@pages/foundation/data/mentions/concept-link-lookup'
import type { HintOf } from '@pages/foundation/data/mentions/namesakes'
import { translate } from '@pages/foundation/texts/translate'
import { isSmallWord } from '@shared/prose/word-frequency'
import { foldName } from '@shared/search/fold-name'
import { WORD_CHARACTER } from '@shared/utils/word-character'
import { type Editor, Extension } from '@tiptap/core'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import { afterComposition } from '../extensions/after-composition'
import {
  createInlineSuggestionWidget,
  cycled,
  type Direction,
  handleInlineSuggestionKey,
  isTypedInput,
  mayTakeTab,
  revealAfterPause,
} from '../suggestions/inline-suggestion'
import {
  canHoldMention,
  choiceOfMatch,
  insertEntityMention,
  isLinkOrCode,
  nameOfMatch,
} from './create-mention'

/** Without a lookup nothing is suggested. Nor is the concept whose own text is open. */
type Names = {
  readonly lookup?: ConceptLinkLookup
  readonly excludedConceptId?: number
  /**
   * Used for the drawn labels alone. It has no influence on which concepts are found.
   */
  readonly hintOf?: HintOf
}

/** A match, and the typed text that it would replace. */
type Offer = { readonly match: ConceptLinkMatch; readonly from: number; readonly query: string }

/**
 * `index` points into `offers`, which has at least one entry. A new suggestion starts hidden and
 * becomes visible after a pause. A dismissed one is kept instead of dropped, so that `search` can
 * tell that the same word is still being typed.
 */
type Suggestion = {
  readonly offers: readonly Offer[]
  readonly index: number
  readonly direction: Direction
  readonly status: 'hidden' | 'visible' | 'dismissed'
}

type State = Names & {
  /** Whether the caret stands where the writer has just typed. */
  readonly isTyping: boolean
  readonly suggestion: Suggestion | null
}

/**
 * New names start a new search, `change` alters the current suggestion if there is one, `close`
 * drops it, and `composed` searches the text that an input method has just finished.
 */
type Action =
  { readonly names: Names } | { readonly change: Partial<Suggestion> } | 'close' | 'composed'

/**
 * Limits the characters read before the caret, and with them the number of word starts that are
 * looked up at each key.
 */
const MAX_WINDOW = 120
const MAX_OFFERS = 8
/** After an apostrophe only a capital begins a name: "d’Élise", but not "they’re". */
const WORD_START = new RegExp(`(?<!${WORD_CHARACTER}|@|\\p{L}['’](?!\\p{Lu}))[\\p{L}\\p{N}]`, 'gu')
const WORD_GOES_ON = new RegExp(`^${WORD_CHARACTER}`, 'u')
/**
 * Matches the empty string, so that it finds positions: each place that has no word character
 * before it, including the end of a text that ends in a space.
 */
const BETWEEN_WORDS = new RegExp(`(?<!${WORD_CHARACTER})`, 'gu')

const key = new PluginKey<State>('conceptLinkSuggestions')

/**
 * Carries no change of the text and stays out of the undo history.
 */
const send = ({ view }: Editor, action: Action) =>
  view.dispatch(view.state.tr.setMeta(key, action).setMeta('addToHistory', false))

export const setSuggestedNames = (editor: Editor, names: Names) => send(editor, { names })

/** Offers to turn the name before the caret into a mention. */
export const ConceptLinkSuggestions = Extension.create({
  name: 'conceptLinkSuggestions',
  priority: 1200,

  addProseMirrorPlugins() {
    const { editor } = this
    const current = () => key.getState(editor.state)?.suggestion
    // Sends nothing where there is no suggestion, so that a mere blur causes no transaction.
    const close = () => void (current() && send(editor, 'close'))
    return [
      new Plugin<State>({
        key,
        state: { init: () => ({ isTyping: false, suggestion: null }), apply },
        view: ({ dom }) =>
          revealAfterPause(
            () => {
              const suggestion = current()
              // The picker has its own list. While it is open, the suggestion stays hidden.
              const isPickerOpen = editor.storage.mentionTrigger?.get()
              if (suggestion?.status !== 'hidden' || isPickerOpen) return undefined
              // whoever rests after "out to" means no Tobin, and may go on with an arrow key
              return isSmallWord(suggestion.offers[0]!.query, dom.lang) ? undefined : suggestion
            },
            () => send(editor, { change: { status: 'visible' } }),
          ),
        props: {
          decorations: decorate,
          handleKeyDown: (_, event) => handleKey(editor, current(), event),
          handleDOMEvents: {
            blur: close,
            compositionstart: close,
            ...afterComposition(() => send(editor, 'composed')),
          },
        },
      }),
    ]
  },
})

function apply(tr: Transaction, state: State, _: EditorState, next: EditorState): State {
  const action: Action | undefined = tr.getMeta(key)
  // The names survive a close. They are set once and serve the searches that follow.
  const closed = { ...state, isTyping: false, suggestion: null }
  if (action === 'close') return closed
  if (action === 'composed') return search({ ...state, isTyping: true }, next)
  if (action && 'change' in action) {
    return { ...state, suggestion: state.suggestion && { ...state.suggestion, ...action.change } }
  }
  if (action) return search({ ...state, ...action.names }, next)
  // A caret moved without a change of the text closes the suggestion. Other transactions return
  // the same state object.
  if (!tr.docChanged) return tr.selectionSet ? closed : state
  // A transaction that a plugin appended is judged by the one that caused it. Otherwise such a
  // follow-up would end the typing.
  const isTyping = isTypedInput(tr.getMeta('appendedTransaction') ?? tr)
  // After Escape a deletion counts as typing, too. If it did not, the dismissed suggestion would
  // be forgotten, and the next letter of the same word would bring the names back. Paste, cut and
  // drop carry a `uiEvent` and do not count.
  const isErasing = state.suggestion?.status === 'dismissed' && !tr.getMeta('uiEvent')
  return search({ ...state, isTyping: isTyping || isErasing }, next)
}

function search(state: State, editorState: EditorState): State {
  const isOffered = state.isTyping && mayTakeTab(editorState)
  const offers = isOffered ? findConceptLinkCandidates(editorState, state) : []
  const previous = state.suggestion
  if (offers.length === 0) return { ...state, suggestion: null }
  // Escape holds for as long as the first offer begins at the same position. After "Ma", Escape
  // and "ra" the start is unchanged, so nothing shows. An offer that starts elsewhere is a new
  // suggestion.
  if (previous?.status === 'dismissed' && previous.offers[0]!.from === offers[0]!.from) return state
  return { ...state, suggestion: { offers, index: 0, direction: 1, status: 'hidden' } }
}

function findConceptLinkCandidates(state: EditorState, { lookup, excludedConceptId }: Names) {
  if (!lookup) return []
  const text = textBeforeCaret(state, Math.min(lookup.maxCandidateLength + 16, MAX_WINDOW))
  // Tries each word start up to the caret, the longest text first: "So mara vell" asks for "So
  // mara vell", "mara vell" and "vell". The limit comes after the filters, since matches that are
  // dropped here could otherwise use it up.
  const groups = [...text.matchAll(WORD_START)]
    .map(({ index }): Offer[] => {
      const query = text.slice(index)
      const from = state.selection.from - query.length
      return lookup
        .findMatches(query, Number.POSITIVE_INFINITY)
        .filter(match => match.matchKind !== 'wordPrefix' && match.conceptId !== excludedConceptId)
        .map(match => withWordsBefore({ match, from, query }, text.slice(0, index)))
    })
    .filter(group => group.length > 0)
  const isExact = ({ match }: Offer) => match.matchKind === 'exact'
  // The longest text with an exact match wins, and longer ones without any are passed over. If
  // nothing is exact, `findIndex` gives -1 and the first group is taken.
  const chosen = Math.max(
    0,
    groups.findIndex(group => group.some(isExact)),
  )
  const offers = [
    ...(groups[chosen] ?? []),
    ...groups
      .slice(chosen + 1)
      .flat()
      .filter(isExact),
  ]
  // A concept found by its name and an alias is offered once, by whichever comes first.
  return offers
    .filter(
      ({ match }, at) => offers.findIndex(each => each.match.conceptId === match.conceptId) === at,
    )
    .slice(0, MAX_OFFERS)
}

/**
 * Words of the name may stand before the matched one: "the heron" becomes "the Pale Heron", and "Jane Watson" becomes
 * "Mary Jane Watson", also behind a quotation mark or an elision, as in "l’oncle Armand". Small ones within the name may
 * be the sentence's own, as in "a friend of Usher".
 */
function withWordsBefore(offer: Offer, before: string): Offer {
  const { match, from, query } = offer
  if (match.matchKind !== 'wordExact') return offer
  const name = ` ${match.value} `.toLocaleLowerCase()
  // Goes from the longest run of words to the shortest. For "by the heron" and "The Pale Heron",
  // "the " is found at 0, so the offer starts four characters earlier. "Jane " stands later in
  // "Mary Jane Watson" and needs its capital. The last run is empty and leaves the offer as it is.
  const words = [...before.matchAll(BETWEEN_WORDS)]
    .map(({ index }) => before.slice(index))
    .find(words => {
      const at = name.indexOf(` ${words}`.toLocaleLowerCase())
      return at === 0 || (at > 0 && /^\p{Lu}/u.test(words))
    })
  return words ? { match, from: from - words.length, query: words + query } : offer
}

/** The plain text that ends at the caret; empty where no name can end. */
function textBeforeCaret({ selection: { $from, empty } }: EditorState, length: number): string {
  if (!empty || !canHoldMention($from) || $from.marks().some(isLinkOrCode)) return ''
  const { parent, parentOffset } = $from
  // Inside a word, the text before the caret is no whole name.
  if (WORD_GOES_ON.test($from.nodeAfter?.text ?? '')) return ''
  // Nodes without text become line breaks, and the last line cuts them off. What is left has one
  // character for each position, which the computed `from` relies on.
  const window = parent.textBetween(Math.max(0, parentOffset - length), parentOffset, '', '\n')
  const isInAddress = /@\S*$/.test(window)
  if (/\s$/.test(window) || isInAddress) return ''
  return window.slice(window.lastIndexOf('\n') + 1)
}

function handleKey(
  editor: Editor,
  suggestion: Suggestion | null | undefined,
  event: KeyboardEvent,
) {
  if (!suggestion || suggestion.status === 'dismissed') return false
  const { offers, index, status } = suggestion
  const { match, from, query } = offers[index]!
  // Takes the letters as the writer typed them, since an exact match keeps them as its label.
  const choice = choiceOfMatch(match, query)
  const cycle = (direction: Direction) =>
    send(editor, { change: { direction, index: cycled(index, direction, offers.length) } })
  return handleInlineSuggestionKey(editor.view, event, {
    isVisible: status === 'visible',
    accept: () =>
      insertEntityMention(editor, { from, to: from + query.length }, choice, { withSpace: true }),
    dismiss: () => send(editor, { change: { status: 'dismissed' } }),
    cycle: offers.length > 1 ? cycle : undefined,
  })
}

function decorate(state: EditorState) {
  const { suggestion, hintOf } = key.getState(state) ?? {}
  if (suggestion?.status !== 'visible') return null
  const { offers, index, direction } = suggestion
  const { from, query } = offers[index]!
  const labels = offers.map(({ match }) => nameOfMatch(match, hintOf))
  const to = from + query.length
  const label = labels[index]!
  const completion = completionOf(offers[index]!)
  const draw = () =>
    createInlineSuggestionWidget({
      labels,
      selectedIndex: index,
      direction,
      completion,
      ariaLabel:
        offers.length > 1
          ? translate('editor.conceptLinkSuggestion.ambiguity', { name: label })
          : translate('editor.conceptLinkSuggestion.completion', {
              completion: `: ${label}`,
            }),
    })
  // The widget is drawn anew when its key changes, hence the query and the index in it.
  return DecorationSet.create(state.doc, [
    Decoration.inline(from, to, { class: 'concept-link-span' }),
    Decoration.widget(to, draw, { side: 1, marks: [], key: `name:${query}:${index}` }),
  ])
}

function completionOf({ match, query }: Offer): string {
  if (match.matchKind === 'exact') return ''
  if (match.matchKind !== 'prefix') return ` · ${match.value}`
  // "gross" is one letter longer than the "Groß" of Großmann
  const typed = foldName(query)
  // Finds the shortest beginning of the name that covers the typed letters once both are folded:
  // "Mara" leaves " Vell" of "Mara Vell". Lengths can't be compared directly, as folding may
  // change them. The loop ends because a prefix match begins with the query.
  let length = 1
  while (!foldName(match.value.slice(0, length)).startsWith(typed)) length += 1
  return match.value.slice(length)
}

import { replacementFor, type SearchSettings, searchPattern } from '@shared/search/search-pattern'
import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import {
  type EditorState,
  Plugin,
  PluginKey,
  TextSelection,
  type Transaction,
} from '@tiptap/pm/state'
import { Decoration, DecorationSet } from '@tiptap/pm/view'
import {
  changedRanges,
  type DocumentRange,
  mergeRanges,
  wholeBlocks,
} from '../extensions/blocks/changed-ranges'
import { shownMentionLabel } from '../mentions/mention-displays'
import { replaceMatches } from './replace-matches'
import { type MentionLabelOf, readShownText } from './shown-text'

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    findAndReplace: {
      setSearchTerm: (term: string) => ReturnType
      setReplaceTerm: (term: string) => ReturnType
      setCaseSensitive: (isOn: boolean) => ReturnType
      setWholeWord: (isOn: boolean) => ReturnType
      /** Ends the search, and puts the caret after the match that the writer went to. */
      clearSearch: () => ReturnType
      /** Replaces the current match. */
      replace: () => ReturnType
      replaceAll: () => ReturnType
      goToNextResult: () => ReturnType
      goToPreviousResult: () => ReturnType
    }
  }
  interface Storage {
    findAndReplace: SearchResults
  }
}

export type Match = DocumentRange & { readonly words: string }

/** What the toolbar shows. */
export type SearchResults = {
  results: readonly Match[]
  currentIndex: number | null
  settings: SearchSettings
}

type SearchState = SearchResults & {
  /** False until the current match was scrolled to: the first step forward goes to it, not to the next one. */
  readonly isVisited: boolean
  readonly decorations: DecorationSet
}

type SearchChange = {
  readonly settings?: Partial<SearchSettings>
  readonly currentIndex?: number
  /** Scrolls to the first match of the new settings at once. */
  readonly isVisited?: boolean
  /** Where the search continues after a replacement, which may itself contain the term. */
  readonly goOnAt?: number
}

type Options = {
  /** The delay between typing a term and searching for it. */
  readonly searchDebounceMs: number
}

const noSettings: SearchSettings = {
  searchTerm: '',
  replaceTerm: '',
  caseSensitive: false,
  wholeWord: false,
}

const searchKey = new PluginKey<SearchState>('findAndReplace')

export const FindAndReplace = Extension.create<Options, SearchResults>({
  name: 'findAndReplace',

  addOptions: () => ({ searchDebounceMs: 150 }),

  addStorage: () => ({ results: [], currentIndex: null, settings: noSettings }),

  onTransaction() {
    const { results, currentIndex, settings } = searchKey.getState(this.editor.state) ?? noSearch
    Object.assign(this.storage, { results, currentIndex, settings })
  },

  addCommands() {
    const { editor, options } = this
    const labelOf = labelsIn(editor)
    let timer: ReturnType<typeof setTimeout> | undefined
    let restingTerm: string | null = null
    const stopResting = () => {
      clearTimeout(timer)
      restingTerm = null
    }
    const set =
      (settings: Partial<SearchSettings>) =>
      ({ tr }: { tr: Transaction }) =>
        Boolean(tr.setMeta(searchKey, { settings } satisfies SearchChange))
    const step =
      (by: 1 | -1) =>
      () =>
      ({ tr, state }: { tr: Transaction; state: EditorState }) => {
        const search = searchKey.getState(state)
        if (!search) return false
        const change: SearchChange =
          restingTerm === null
            ? { currentIndex: indexAfter(search, by) }
            : { settings: { searchTerm: restingTerm }, isVisited: true }
        stopResting()
        tr.setMeta(searchKey, change)
        return true
      }
    return {
      setSearchTerm:
        searchTerm =>
        ({ tr, dispatch }) => {
          if (!dispatch) return true
          stopResting()
          if (options.searchDebounceMs <= 0) return set({ searchTerm })({ tr })
          restingTerm = searchTerm
          timer = setTimeout(() => {
            restingTerm = null
            if (!editor.isDestroyed) editor.commands.command(set({ searchTerm }))
          }, options.searchDebounceMs)
          return true
        },
      clearSearch:
        () =>
        ({ tr, state, dispatch }) => {
          if (dispatch) stopResting()
          const { results, currentIndex, isVisited } = searchKey.getState(state) ?? noSearch
          const visited = isVisited ? results[currentIndex ?? -1] : undefined
          if (visited) tr.setSelection(TextSelection.create(tr.doc, visited.to))
          return set({ searchTerm: '' })({ tr })
        },
      setReplaceTerm: replaceTerm => set({ replaceTerm }),
      setCaseSensitive: caseSensitive => set({ caseSensitive }),
      setWholeWord: wholeWord => set({ wholeWord }),
      goToNextResult: step(1),
      goToPreviousResult: step(-1),
      replace:
        () =>
        ({ tr, state, dispatch }) => {
          // the typed term was not searched for yet: first show what it matches
          if (restingTerm !== null && dispatch) return step(1)()({ tr, state })
          const { results, currentIndex, settings } = searchKey.getState(state) ?? noSearch
          const match = results[currentIndex ?? -1]
          if (!match || !dispatch) return match !== undefined
          const text = replacementFor(match, settings)
          if (text === null) return step(1)()({ tr, state })
          replaceMatches(tr, [{ ...match, text }])
          const goOnAt = match.from + text.length
          // after the last match, whoever ends the search writes on here
          tr.setSelection(TextSelection.near(tr.doc.resolve(goOnAt), -1))
          tr.setMeta(searchKey, { goOnAt } satisfies SearchChange)
          return true
        },
      replaceAll:
        () =>
        ({ tr, state, dispatch }) => {
          const known = searchKey.getState(state)
          if (!known || !dispatch) return known !== undefined
          const latest = restingTerm === null ? null : { searchTerm: restingTerm }
          const search = latest ? searchAgain(known, latest, state, labelOf) : known
          const replacements = search.results.flatMap(match => {
            const text = replacementFor(match, search.settings)
            return text === null ? [] : { ...match, text }
          })
          replaceMatches(tr, replacements)
          stopResting()
          if (latest) tr.setMeta(searchKey, { settings: latest } satisfies SearchChange)
          return true
        },
    }
  },

  addProseMirrorPlugins() {
    const labelOf = labelsIn(this.editor)
    return [
      new Plugin<SearchState>({
        key: searchKey,
        state: {
          init: () => noSearch,
          apply: (transaction, search, _oldState, state) => {
            const change: SearchChange | undefined = transaction.getMeta(searchKey)
            if (change?.settings) {
              const found = searchAgain(search, change.settings, state, labelOf)
              return change.isVisited ? { ...found, isVisited: true } : found
            }
            if (change?.goOnAt !== undefined) {
              const found = followChange(search, transaction, labelOf, change.goOnAt)
              return { ...found, isVisited: true }
            }
            if (change) return showCurrent(search, change.currentIndex ?? null, state.doc)
            if (!transaction.docChanged || search.settings.searchTerm === '') return search
            return followChange(search, transaction, labelOf)
          },
        },
        props: { decorations: state => searchKey.getState(state)?.decorations },
      }),
    ]
  },
})

const labelsIn =
  (editor: Editor): MentionLabelOf =>
  mention =>
    shownMentionLabel(editor, mention)

const noSearch: SearchState = {
  settings: noSettings,
  results: [],
  currentIndex: null,
  isVisited: false,
  decorations: DecorationSet.empty,
}

function searchAgain(
  search: SearchState,
  change: Partial<SearchSettings>,
  { doc, selection }: EditorState,
  labelOf: MentionLabelOf,
): SearchState {
  const settings = { ...search.settings, ...change }
  if ('replaceTerm' in change) return { ...search, settings }
  const results = findMatches(doc, { from: 0, to: doc.content.size }, settings, labelOf)
  const next = results.findIndex(({ from }) => from >= selection.from)
  const currentIndex = results.length === 0 ? null : Math.max(next, 0)
  const decorations = markMatches(doc, results, currentIndex)
  return { settings, results, currentIndex, isVisited: false, decorations }
}

/** Searches only changed parts of the text again; other matches are mapped. */
function followChange(
  search: SearchState,
  transaction: Transaction,
  labelOf: MentionLabelOf,
  goOnAt?: number,
): SearchState {
  const { doc, mapping } = transaction
  const regions = mergeRanges(changedRanges(transaction).map(range => wholeBlocks(doc, range)))
  const isInRegion = ({ from, to }: DocumentRange) =>
    regions.some(region => from < region.to && to > region.from)
  const kept = search.results
    .map(match => ({ ...match, from: mapping.map(match.from, 1), to: mapping.map(match.to, -1) }))
    .filter(match => match.from < match.to && !isInRegion(match))
  const found = regions.flatMap(region => findMatches(doc, region, search.settings, labelOf))
  const results = [...kept, ...found].sort((a, b) => a.from - b.from)

  const old = search.results[search.currentIndex ?? -1]
  const place = goOnAt ?? (old ? mapping.map(old.from, 1) : 0)
  const next = results.findIndex(({ from }) => from >= place)
  const currentIndex = results.length === 0 ? null : Math.max(next, 0)
  const isVisited = search.isVisited && results[currentIndex ?? -1]?.from === place
  const decorations = markMatches(doc, results, currentIndex)
  return { ...search, results, currentIndex, isVisited, decorations }
}

function showCurrent(search: SearchState, currentIndex: number | null, doc: Node): SearchState {
  const decorations = markMatches(doc, search.results, currentIndex)
  return { ...search, currentIndex, isVisited: true, decorations }
}

/** The first letter of a term can match thousands of places: only the nearest are highlighted. */
const MARKED_AROUND_CURRENT = 250

function markMatches(doc: Node, results: readonly DocumentRange[], currentIndex: number | null) {
  if (currentIndex === null) return DecorationSet.empty
  const first = Math.max(0, currentIndex - MARKED_AROUND_CURRENT)
  const near = results.slice(first, currentIndex + MARKED_AROUND_CURRENT)
  const marks = near.map(({ from, to }, index) => {
    const isCurrent = first + index === currentIndex
    const className = `find-and-replace-result${isCurrent ? ' find-and-replace-result-current' : ''}`
    return Decoration.inline(from, to, { class: className })
  })
  return DecorationSet.create(doc, marks)
}

function indexAfter({ results, currentIndex, isVisited }: SearchState, by: 1 | -1) {
  if (results.length === 0 || currentIndex === null) return undefined
  if (by === 1 && !isVisited) return currentIndex
  return (currentIndex + by + results.length) % results.length
}

function findMatches(
  doc: Node,
  { from, to }: DocumentRange,
  settings: SearchSettings,
  labelOf: MentionLabelOf,
) {
  const findIn = searchPattern(settings)
  const matches: Match[] = []
  if (!findIn) return matches
  doc.nodesBetween(from, to, (node, position) => {
    if (!node.isTextblock) return true
    const start = position + 1
    const { text, plain, toBlock } = readShownText(node, labelOf)
    for (const match of findIn(text)) {
      const { from, to } = toBlock(match)
      const found = { from: start + from, to: start + to, words: plain.slice(from, to) }
      // a mention that contains the term twice is one match
      if (matches.at(-1)?.from !== found.from) matches.push(found)
    }
    return false
  })
  return matches
}

/** The first place after `start` where the words stand, not as parts of others. */
export function findWholeWords(
  editor: Editor,
  searchTerm: string,
  start: number,
): DocumentRange | undefined {
  const { doc } = editor.state
  const settings = { ...noSettings, searchTerm, wholeWord: true }
  const below = { from: start, to: doc.content.size }
  return findMatches(doc, below, settings, labelsIn(editor)).find(({ from }) => from >= start)
}

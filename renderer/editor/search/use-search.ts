/*
 * Ties the search toolbar to the editor's find-and-replace storage and commands. The hook derives
 * count and position from the storage, and its actions do nothing where that storage is missing or
 * the editor is destroyed. Stepping and replacing one match end with a scroll to the match marked
 * as current. Both ways of replacing first warn about the matches that will stay.
 */
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { holdsMention, replacementFor, type SearchSettings } from '@shared/search/search-pattern'
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { scrollerOf } from '../host/scroller'
import { openMenuAction } from '../toolbar/menu-action'
import type { Match } from './find-and-replace'

/** The state and actions of the search toolbar; null if the text has no search. */
export function useSearch(editor: Editor) {
  const { count, position } = useEditorState({
    editor,
    selector: ({ editor }) => {
      const { results, currentIndex } = editor.storage.findAndReplace ?? noResults
      // The index counts from 0 and the position from 1: index 2 of five results gives 3. Without
      // results the position is 0.
      return { count: results.length, position: results.length > 0 ? (currentIndex ?? 0) + 1 : 0 }
    },
  })
  const isSearchable = editor.storage.findAndReplace !== undefined
  const ifSearchable =
    <Input extends readonly unknown[]>(act: (...input: Input) => void) =>
    (...input: Input) => {
      // Checked at the time of the call, since the editor may have been destroyed after the last
      // render.
      if (isSearchable && !editor.isDestroyed) act(...input)
    }
  return {
    count,
    position,
    find: ifSearchable((term: string) => void editor.commands.setSearchTerm(term)),
    setReplacement: ifSearchable((term: string) => void editor.commands.setReplaceTerm(term)),
    setMatching: ifSearchable((by: Pick<SearchSettings, 'caseSensitive' | 'wholeWord'>) => {
      editor.commands.setCaseSensitive(by.caseSensitive)
      editor.commands.setWholeWord(by.wholeWord)
    }),
    next: ifSearchable(() => {
      editor.commands.goToNextResult()
      showCurrentMatch(editor)
    }),
    previous: ifSearchable(() => {
      editor.commands.goToPreviousResult()
      showCurrentMatch(editor)
    }),
    replace: ifSearchable(() => {
      // a match outside the viewport is scrolled to first, not replaced unseen
      if (isCurrentMatchInSight(editor)) {
        const { results, currentIndex } = editor.storage.findAndReplace
        const current = currentIndex ?? 0
        // A slice, since it is simply empty when there are no results.
        explainStaying(editor, results.slice(current, current + 1))
        openMenuAction(editor).replace().run()
      }
      showCurrentMatch(editor)
    }),
    replaceAll: ifSearchable(() => {
      explainStaying(editor, editor.storage.findAndReplace.results)
      openMenuAction(editor).replaceAll().run()
    }),
    end: ifSearchable(() => {
      editor.commands.clearSearch()
      editor.commands.setReplaceTerm('')
      // On a read-only view, `view.focus()` doesn't focus the element.
      if (editor.isEditable) editor.view.focus()
      else editor.view.dom.focus({ preventScroll: true })
    }),
  }
}

const noResults = { results: [], currentIndex: null }

/**
 * Held by the module, so that a new warning replaces the last one instead of piling up.
 */
let notice: string | null = null

/** Explains why some matches are not replaced. */
function explainStaying({ storage }: Editor, matches: readonly Match[]): void {
  const { settings } = storage.findAndReplace
  const staying = matches.filter(match => replacementFor(match, settings) === null)
  if (staying.length === 0) return
  if (notice) toast.dismiss(notice)
  // One staying match with a mention is enough for the message about names.
  const kind = staying.some(holdsMention) ? 'names' : 'marks'
  notice = toast.warning(translate(`editor.search.${kind}Stay`))
}

/** Scrolls to the match's element: the editor's own scrolling is for the caret, which is elsewhere. */
function showCurrentMatch(editor: Editor): void {
  // The element is found by its class, so the lookup waits two frames for the view to show the new
  // current match.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      if (editor.isDestroyed) return
      currentMatchIn(editor)?.scrollIntoView({ block: 'center', inline: 'nearest' })
    }),
  )
}

const currentMatchIn = ({ view }: Editor) =>
  view.dom.querySelector('.find-and-replace-result-current, .search-result-current')

function isCurrentMatchInSight(editor: Editor): boolean {
  const match = currentMatchIn(editor)?.getBoundingClientRect()
  const seen = scrollerOf(editor.view.dom)?.getBoundingClientRect()
  // Partly visible is enough: in a viewport from 100 to 700, a match from 690 to 710 counts. An
  // unknown match or scroller counts as in sight, so replacing goes ahead.
  return !match || !seen || (match.bottom > seen.top && match.top < seen.bottom)
}

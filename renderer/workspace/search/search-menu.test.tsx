// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { getDefaultStore } from 'jotai'
import { afterEach, expect, test, vi } from 'vitest'
import { textFocusRequestAtom } from '../typing/text-focus'
import { SearchMenu } from './search-menu'

/**
 * Hoisted because vitest moves the mocks above the imports, and their factories need these
 * objects. Tests change this one and render again to play the course of a search.
 */
const search = vi.hoisted(() => ({ data: [] as unknown[], isLoading: false }))
const goTo = vi.hoisted(() => vi.fn())
vi.mock('../navigation', () => ({ useGoTo: () => goTo }))
vi.mock('@pages/foundation/data/mentions/namesakes', () => ({
  useNamesakeHints: () => () => undefined,
}))
// Without commands the results are the only entries, so the first entry is the first result.
vi.mock('./page-commands', () => ({ usePageCommands: () => [], findPageCommands: () => [] }))
vi.mock('./use-global-search', () => ({
  canSearchFor: () => true,
  // The copy is made at each render, but the data array in it stays the same one until a test sets
  // another.
  useGlobalSearch: () => ({ ...search }),
}))

afterEach(() => {
  cleanup()
  goTo.mockClear()
})

const menu = (query: string) => <SearchMenu query={query} onQueryChange={() => {}} footer={null} />

/**
 * Makes a new array for each answer, as a finished search would. Names and snippets are empty
 * because only the ids matter for where Enter leads.
 */
const setAnswer = (ids: readonly number[], isLoading = false) => {
  search.isLoading = isLoading
  search.data = ids.map(entity_id => ({ type: 'concept', entity_id, name: '', snippet: '' }))
}

// Each search goes through an empty list before its own results. The last two share their ids in
// another order, so a selection that stuck to concept 4 would open the wrong one.
test('Enter opens the first result of every search, also after others', () => {
  const { rerender } = render(menu(''))
  const searchFor = (query: string, ids: readonly number[]) => {
    rerender(menu(query))
    // while the answer is on its way, the results of the last search go
    for (const found of [[], ids]) {
      setAnswer(found)
      rerender(menu(query))
    }
    fireEvent.keyDown(screen.getByRole('combobox'), { key: 'Enter' })
  }
  searchFor('mara', [1, 2, 3])
  searchFor('tobin', [4, 5])
  searchFor('tobin elder', [5, 4])
  expect(goTo.mock.calls).toEqual([['/concepts/1'], ['/concepts/4'], ['/concepts/5']])
})

// The results for the last query stay in place while the next one loads. Enter then opens nothing
// at first, and goes to 4 once the answer [4, 5] is there.
test('Enter waits for the answer to what is written, unless an older result is chosen by hand', async () => {
  setAnswer([1, 2])
  const { rerender } = render(menu('mara'))
  const writeOn = (query: string) => {
    search.isLoading = true
    rerender(menu(query))
  }
  const press = (key: string) => fireEvent.keyDown(screen.getByRole('combobox'), { key })

  writeOn('tobin')
  press('Enter')
  expect(goTo).not.toHaveBeenCalled()
  setAnswer([4, 5])
  rerender(menu('tobin'))
  await vi.waitFor(() => expect(goTo.mock.lastCall).toEqual(['/concepts/4']))

  writeOn('tobin elder')
  // Moving down from 4 to 5 is a choice by hand, so Enter opens 5 at once although the search is
  // still loading.
  press('ArrowDown')
  press('Enter')
  expect(goTo.mock.lastCall).toEqual(['/concepts/5'])
})

// The query 1 finds nothing, then 12 brings the very same older array back while it loads. These
// results look new to the menu, but Enter must not open the first of them.
test('Enter waits also when the older results were gone for the first letter', async () => {
  setAnswer([1, 2])
  const older = search.data
  const { rerender } = render(menu('mara'))
  setAnswer([])
  rerender(menu('1'))
  Object.assign(search, { data: older, isLoading: true })
  rerender(menu('12'))
  fireEvent.keyDown(screen.getByRole('combobox'), { key: 'Enter' })
  expect(goTo).not.toHaveBeenCalled()
  setAnswer([4, 5])
  rerender(menu('12'))
  await vi.waitFor(() => expect(goTo.mock.calls).toEqual([['/concepts/4']]))
})

// Here no older results exist at all: Enter is pressed on an empty list and has to be remembered
// until the first answer comes.
test('Enter waits for the first answer also when the whole word came at once, typed before the search was there', async () => {
  setAnswer([])
  const { rerender } = render(menu(''))
  setAnswer([], true)
  rerender(menu('mara'))
  fireEvent.keyDown(screen.getByRole('combobox'), { key: 'Enter' })
  setAnswer([1, 2])
  rerender(menu('mara'))
  await vi.waitFor(() => expect(goTo.mock.calls).toEqual([['/concepts/1']]))
})

// The last column holds the words that the text is asked to show, or undefined where it opens at
// the place it was left. Eve is no whole word of "Evening Tide", so the match in the text counts;
// in "Eve at the Quay" the title itself was meant. Even is only part of the word found in the
// text, so it leads to no words either.
test.each([
  ['Eve', 'Evening Tide', 'Then \uE000Eve\uE001 stood on the quay', 'Eve'],
  ['Eve', 'Eve at the Quay', 'Then \uE000Eve\uE001 stood on the quay', undefined],
  // the title, half typed
  ['Even', 'Evening Tide', 'It was \uE000evening\uE001', undefined],
  ['Eve', 'The Quay', 'Then \uE000Eve\uE001 stood on the quay', 'Eve'],
])('“%s” leads to her words in “%s”, or where that was left', (query, name, snippet, words) => {
  Object.assign(search, {
    data: [{ type: 'segment', entity_id: 1, name, snippet }],
    isLoading: false,
  })
  render(menu(query))
  fireEvent.keyDown(screen.getByRole('combobox'), { key: 'Enter' })
  // The menu is rendered without a store provider, so its request lands in jotai's default store.
  expect(getDefaultStore().get(textFocusRequestAtom)?.found?.words).toBe(words)
})

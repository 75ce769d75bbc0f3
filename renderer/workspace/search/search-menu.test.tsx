// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { SearchMenu } from './search-menu'

const search = vi.hoisted(() => ({ data: [] as unknown[], isLoading: false }))
const goTo = vi.hoisted(() => vi.fn())
vi.mock('../navigation', () => ({ useGoTo: () => goTo }))
vi.mock('./page-commands', () => ({ usePageCommands: () => [], filterPageCommands: () => [] }))
vi.mock('./use-global-search', () => ({
  SHORTEST_QUERY: 2,
  useGlobalSearch: () => ({ ...search }),
}))

afterEach(cleanup)

test('Enter opens the first result of every search, also after others', () => {
  const menu = (query: string) => (
    <SearchMenu query={query} onQueryChange={() => {}} texts="palette" footer={null} />
  )
  const { rerender } = render(menu(''))
  const searchFor = (query: string, ids: readonly number[]) => {
    rerender(menu(query))
    // while the answer is on its way, the results of the last search go
    for (const found of [[], ids]) {
      search.data = found.map(entity_id => ({ type: 'concept', entity_id, name: '', snippet: '' }))
      rerender(menu(query))
    }
    fireEvent.keyDown(screen.getByRole('combobox'), { key: 'Enter' })
  }
  searchFor('mara', [1, 2, 3])
  searchFor('tobin', [4, 5])
  searchFor('tobin elder', [5, 4])
  expect(goTo.mock.calls).toEqual([['/concepts/1'], ['/concepts/4'], ['/concepts/5']])
})

// @vitest-environment happy-dom

import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { usePlaceProject } from './use-place-project'

// Runs the hook against a real query client and a fake `placeProject` whose answers the test gives
// by hand, so both moves are under way together.
it('shows each of two quick moves at once, and reads the library again only after the last', async () => {
  // Holds the resolver of each call, in order, so that the saves can be ended one at a time.
  const answers: (() => void)[] = []
  const placeProject = vi.fn(() => new Promise<void>(resolve => answers.push(resolve)))
  Object.assign(window, { api: { placeProject } })
  const client = createQueryClient()
  // Each book starts with a gap of 40, which makes a lost gap visible below.
  client.setQueryData(
    projectKeys.projects(),
    [1, 2, 3].map(id => ({
      id,
      shelf_id: null,
      series_id: null,
      series_position: 0,
      library_position: id,
      shelf_gap_before: 40,
    })),
  )
  const isStale = () => client.getQueryState(projectKeys.projects())?.isInvalidated
  const order = (projects: readonly LibraryProject[]) => projects.map(({ id }) => id).join('')
  const { result } = renderHook(usePlaceProject, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  const move = (projectId: number, side: 'before' | 'after', target: number) =>
    act(async () =>
      result.current.placeProject({
        projectId,
        shelfId: null,
        target: { projectId: target, side },
      }),
    )

  expect(order(await move(3, 'before', 1))).toBe('312')
  const shown = await move(1, 'after', 2)
  // Starting from 312, book 1 goes after 2. This order comes out only if the second move builds on
  // the first.
  expect(order(shown)).toBe('321')
  // The moved books 3 and 1 lose their gap, while book 2 keeps its 40.
  expect(shown.map(project => project.shelf_gap_before)).toEqual([0, 40, 0])

  await act(async () => answers[0]?.())
  // The second move is still pending, so two mutations are counted and the list is not invalidated
  // yet.
  expect(isStale()).toBe(false)
  await act(async () => answers[1]?.())
  await waitFor(() => expect(isStale()).toBe(true))
})

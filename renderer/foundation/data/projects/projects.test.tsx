// @vitest-environment happy-dom

import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { fileKeys } from '../files/file-keys'
import { useProjectFiles, useSegmentWordCount } from '../files/project-files'
import { createQueryClient } from '../query-client'
import { projectKeys } from './project-keys'
import { type ProjectChanges, useProjects, useUpdateProject } from './projects'

const api = {
  getProjectById: vi.fn(),
  getProjectFiles: vi.fn(),
  updateProject: vi.fn(),
}
/**
 * Replaced before each test, so no cached project leaks into the next. `use` reads this variable
 * when it renders and gets the current client.
 */
let client = createQueryClient()
beforeEach(() => {
  Object.assign(window, { api })
  client = createQueryClient()
  // A failed update is logged by the hook; this keeps the expected failure out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  cleanup()
  // Drops the answers given to the API mocks, so that each test has to set its own.
  vi.resetAllMocks()
})

/**
 * The comma after `Result` keeps the type parameter from being read as a JSX tag. What comes back
 * is a live ref: read `.current` again after each render.
 */
const use = <Result,>(hook: () => Result) =>
  renderHook(hook, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  }).result

describe('a change of a project', () => {
  const lists = [projectKeys.projects(), projectKeys.archivedProjects()]
  // `mutateAsync` rather than `mutate`, so that a refusal rejects here and a test can await it.
  const change = (changes: Partial<ProjectChanges>) =>
    use(useUpdateProject).current.mutateAsync({ id: 1, ...changes } as ProjectChanges)
  const shownNames = () =>
    lists.map(key => client.getQueryData<{ name: string }[]>(key)?.map(({ name }) => name))

  beforeEach(() => {
    for (const key of lists) {
      client.setQueryData(key, [
        { id: 1, name: 'Salt' },
        { id: 2, name: 'Eels' },
      ])
    }
  })

  // The description is not among the fields shown on shelves, so that change leaves 'Salt' in both
  // lists.
  it.each([
    [{ name: 'Bells' }, 'Bells'],
    [{ description: { type: 'doc' } }, 'Salt'],
  ])('%j shows on the shelves before it is stored', async (changes, name) => {
    // Called from inside the API mock, it records the names after the optimistic update and before
    // the answer.
    const seen = vi.fn(shownNames)
    api.updateProject.mockImplementation(async () => {
      seen()
      // The success handler takes the project's id from this shape.
      return { projects: { id: 1 } }
    })
    await change(changes)
    expect(seen.mock.results[0]?.value).toEqual([
      [name, 'Eels'],
      [name, 'Eels'],
    ])
  })

  it('that failed is taken back with the next look at the lists', async () => {
    api.updateProject.mockRejectedValue(new Error('disk full'))
    await expect(change({ name: 'Bells' })).rejects.toThrow('disk full')
    // No component observes the lists here, so they are only marked as stale and keep their data
    // until something reads them again.
    expect(lists.map(key => client.getQueryState(key)?.isInvalidated)).toEqual([true, true])
  })
})

describe('a project', () => {
  it('is not asked for while none is open', () => {
    expect(use(() => useProjects(null)).current.fetchStatus).toBe('idle')
    expect(api.getProjectById).not.toHaveBeenCalled()
  })

  it('that is gone is not asked for again', async () => {
    // The message has to be one that `isNotFoundError` recognizes; any other error would be
    // retried up to three times before `isError` turns true.
    api.getProjectById.mockRejectedValue(new Error('Project with id 7 not found'))
    const project = use(() => useProjects(7))
    await waitFor(() => expect(project.current.isError).toBe(true))
    expect(api.getProjectById).toHaveBeenCalledTimes(1)
  })
})

it('draws no tree again because words were counted', async () => {
  // Between two loads only the count and the time of segment 4 differ.
  const files = (words: number) => ({
    folders: [],
    segments: [
      { id: 4, name: 'Eleven', word_count: words, updated_at: words },
      { id: 5, name: 'Twelve', word_count: 9, updated_at: 9 },
    ],
  })
  // One answer for the first load, one for the refetch after the invalidation.
  api.getProjectFiles.mockResolvedValueOnce(files(1)).mockResolvedValueOnce(files(2))
  const trees = use(() => useProjectFiles(1))
  // The second call passes false and is expected to give null before and after the recount.
  const counts = use(() => [useSegmentWordCount(1, 4), useSegmentWordCount(1, 4, false)])
  await waitFor(() => expect(counts.current).toEqual([1, null]))
  const before = trees.current.data?.segments
  await client.invalidateQueries({ queryKey: fileKeys.projectFiles(1) })
  await waitFor(() => expect(counts.current).toEqual([2, null]))
  // `toBe` compares identity: the count went from 1 to 2, yet the tree holds the very same array
  // and has no reason to draw again.
  expect(trees.current.data?.segments).toBe(before)
})

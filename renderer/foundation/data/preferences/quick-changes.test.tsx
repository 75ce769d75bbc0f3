// @vitest-environment happy-dom

import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { createQueryClient } from '../query-client'
import {
  useMainNavigationPreferences,
  useUpsertMainNavigationPreferences,
} from './main-navigation-preferences'
import { preferenceKeys } from './preference-keys'
import {
  useSidebarTagDisplayPreferences,
  useUpsertSidebarTagDisplayPreferences,
} from './sidebar-display-preferences'

type Stored = { readonly list: readonly number[] }
type Change = (change: object) => void

/**
 * Mounts the query beside the mutation, so that the cache has an entry to change. The cast lets a
 * bare `list` pass as a change.
 */
function useRail(): Change {
  useMainNavigationPreferences(1)
  const { mutate } = useUpsertMainNavigationPreferences()
  return change => mutate({ projectId: 1, ...change } as never)
}

function useTags(): Change {
  // The upsert hook lays a change only over an entry that is already cached; without this query
  // the tree would show nothing before the answer.
  useSidebarTagDisplayPreferences(1, 'segments')
  const { mutate } = useUpsertSidebarTagDisplayPreferences()
  return change => mutate({ projectId: 1, scope: 'segments', ...change } as never)
}

/** A main process that stores and answers one change at a time, when told. */
async function openSlowly(hook: () => Change, queryKey: readonly unknown[]) {
  // One callback for each write still unanswered, oldest first.
  const answers: ((error?: Error) => void)[] = []
  let stored = { projectId: 1, list: [] as readonly number[] }
  const read = async () => stored
  const write = ({ list }: Stored) =>
    new Promise((resolve, reject) => {
      answers.push(error => {
        if (error) return reject(error)
        // Happens only on a good answer, so a read after a refusal returns the last list that was
        // accepted.
        stored = { ...stored, list }
        resolve(stored)
      })
    })
  const api = {
    getMainNavigationPreferences: read,
    upsertMainNavigationPreferences: write,
    getSidebarTagDisplayPreferences: read,
    upsertSidebarTagDisplayPreferences: write,
  }
  Object.assign(window, { api })
  const client = createQueryClient()
  const { result } = renderHook(hook, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  const shown = () => client.getQueryData<Stored>(queryKey)?.list
  await vi.waitFor(() => expect(shown()).toEqual([]), 30_000)
  return {
    shown,
    change: (...list: number[]) => act(async () => result.current({ list })),
    async answer(error?: Error) {
      // The tree's hook awaits the cancelling of queries before it calls the API, so the write may
      // not have arrived yet.
      await vi.waitFor(() => expect(answers).not.toEqual([]), 30_000)
      await act(async () => answers.shift()?.(error))
    },
  }
}

const refused = new Error('disk full')

it.each([
  ['the rail', useRail, preferenceKeys.mainNavigationPreferences(1)],
  ['a tree', useTags, preferenceKeys.sidebarTagDisplayPreferences(1, 'segments')],
])(
  'a quick second change of %s stays in sight, and in the end what is stored',
  async (...story) => {
    const [, hook, queryKey] = story
    const { shown, change, answer } = await openSlowly(hook, queryKey)
    // The first answer carries [1] while [1, 2] is already shown. With two changes pending it must
    // not reach the cache; the second answer, [1, 2], may.
    await change(1)
    await change(1, 2)
    await answer()
    expect(shown()).toEqual([1, 2])
    await answer()

    // For the tree, the second change remembers [3] as its previous list, though that one is
    // refused too. Putting [3] back is therefore not enough: only the refetch brings [1, 2], the
    // last list stored.
    await change(3)
    await change(3, 4)
    await answer(refused)
    expect(shown()).toEqual([3, 4])
    await answer(refused)
    await vi.waitFor(() => expect(shown()).toEqual([1, 2]), 30_000)
  },
)

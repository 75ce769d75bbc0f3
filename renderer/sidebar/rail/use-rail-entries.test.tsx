// @vitest-environment happy-dom
import { createQueryClient } from '@pages/foundation/data/query-client'
import { defaultMainNavigationPreferences } from '@shared/preferences/main-navigation-preferences'
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { useRailEntries } from './use-rail-entries'

it('does not store a list without the pins that could not be read', async () => {
  const client = createQueryClient()
  const stored = defaultMainNavigationPreferences(1)
  const api = {
    getProjectById: vi.fn(async () => ({ projects: { id: 1, feature_flags: null } })),
    // an error after which a query does not try again by itself
    getMainNavigationPreferences: vi.fn().mockRejectedValueOnce(new Error('Project not found')),
    upsertMainNavigationPreferences: vi.fn(async preferences => preferences),
  }
  Object.assign(window, { api })
  const { result } = renderHook(() => useRailEntries(1), {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  const hideFirst = () => act(async () => result.current.remove(stored.items[0]!))
  await waitFor(() => expect(client.isFetching()).toBe(0))
  api.getMainNavigationPreferences.mockResolvedValue(stored)
  await hideFirst()
  expect(api.upsertMainNavigationPreferences).not.toHaveBeenCalled()
  await vi.waitFor(async () => {
    await hideFirst()
    expect(api.upsertMainNavigationPreferences).toHaveBeenCalled()
  }, 30_000)
})

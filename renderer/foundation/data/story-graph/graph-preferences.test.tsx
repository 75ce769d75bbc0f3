// @vitest-environment happy-dom
import { DEFAULT_GRAPH_PREFERENCES, type GraphGroup } from '@shared/planning/graph-preferences'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useGraphPreferences, useUpsertGraphPreferences } from './graph-preferences'

it('takes back a failed save without taking back the one after it', async () => {
  let stored = { ...DEFAULT_GRAPH_PREFERENCES, projectId: 1 }
  vi.stubGlobal('api', {
    getGraphPreferences: async () => stored,
    upsertGraphPreferences: async (patch: Partial<typeof stored>) => {
      if (patch.showArrows) throw new Error('Disk full')
      stored = { ...stored, ...patch }
    },
  })
  const client = new QueryClient()
  const { result } = renderHook(
    () => ({ shown: useGraphPreferences(1).data, ...useUpsertGraphPreferences(1) }),
    { wrapper: props => <QueryClientProvider client={client} {...props} /> },
  )
  await waitFor(() => expect(result.current.shown).toBeDefined())
  const groups = [{ id: 'group-1' } as GraphGroup]
  const { save } = result.current
  await act(() => Promise.allSettled([save({ showArrows: true }), save({ groups })]))
  await waitFor(() => expect(result.current.shown).toMatchObject({ showArrows: false, groups }))
})

it('keeps a new group when a read that began before it ends after it', async () => {
  const stored = { ...DEFAULT_GRAPH_PREFERENCES, projectId: 1 }
  const read = vi.fn(async () => stored)
  vi.stubGlobal('api', { getGraphPreferences: read, upsertGraphPreferences: async () => {} })
  const client = new QueryClient()
  const { result } = renderHook(
    () => ({ query: useGraphPreferences(1), ...useUpsertGraphPreferences(1) }),
    { wrapper: props => <QueryClientProvider client={client} {...props} /> },
  )
  await waitFor(() => expect(result.current.query.data).toBeDefined())
  let answer = () => {}
  const late = new Promise<typeof stored>(resolve => {
    answer = () => resolve(stored)
  })
  read.mockReturnValue(late)
  const groups = [{ id: 'group-1' } as GraphGroup]
  await act(async () => {
    const reading = result.current.query.refetch()
    await result.current.save({ groups })
    answer()
    await reading
  })
  await waitFor(() => expect(result.current.query.data).toMatchObject({ groups }))
})

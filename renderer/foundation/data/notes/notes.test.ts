// @vitest-environment happy-dom

import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { expect, test, vi } from 'vitest'
import { createQueryClient } from '../query-client'
import { noteKeys } from './note-keys'
import { useDeleteNote } from './notes'

// The list belongs to segment 5, while the hook gets project 1: a deletion has to reach lists of
// other owners too.
test('a deleted note leaves its list before that is fetched again: its card would take the next words', async () => {
  const client = createQueryClient()
  const list = noteKeys.notes('segment', 5)
  client.setQueryData(list, [{ id: 1 }, { id: 2 }])
  // The list can't be read through this stub, so its new content has to come from the edit of the
  // cache.
  Object.assign(window, { api: { deleteNote: vi.fn() } })
  const wrapper = ({ children }: { readonly children: ReactNode }) =>
    createElement(QueryClientProvider, { client }, children)
  const { result } = renderHook(() => useDeleteNote(1), { wrapper })
  await result.current.mutateAsync(1)
  expect(client.getQueryData(list)).toEqual([{ id: 2 }])
})

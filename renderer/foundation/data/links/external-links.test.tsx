// @vitest-environment happy-dom
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createQueryClient } from '../query-client'
import { useCreateExternalLink } from './external-links'

// The single space is trimmed to an empty string and becomes undefined, which `toEqual` treats
// like a missing field. The second note passes through as it is, and `projectId` comes from the
// hook.
it('sends no empty note, which would clear that of an address that is linked once more', async () => {
  const createExternalLink = vi.fn(async () => ({}))
  // The hook reads `window.api`, and `window` is the global object here.
  vi.stubGlobal('api', { createExternalLink })
  const { result } = renderHook(() => useCreateExternalLink(1), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={createQueryClient()}>{children}</QueryClientProvider>
    ),
  })
  const link = { title: 'Tides', url: 'https://tides.test/' }
  await result.current.mutateAsync({ ...link, note: ' ' })
  await result.current.mutateAsync({ ...link, note: 'Mind the leap years' })
  expect(createExternalLink.mock.calls).toEqual([
    [{ ...link, projectId: 1 }],
    [{ ...link, projectId: 1, note: 'Mind the leap years' }],
  ])
})

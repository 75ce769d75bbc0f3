// @vitest-environment happy-dom
import { syncKeys } from '@pages/foundation/data/sync/sync-keys'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useChosenVersionNotices } from './use-sync-notices'

// A row holds the restoredFrom value, the expected title and how the detail begins. A number means
// a return to a backup, null any other choice.
test.each([
  [86_400_000, 'A restored backup is waiting', /^Boat went back to its backup of/],
  [null, 'Another version was chosen', /^On Boat, another version was chosen/],
])('a version that goes back to %s is announced as what it is', (restoredFrom, title, detail) => {
  const client = new QueryClient()
  const chosen = { device: 'Boat', restoredFrom, putsAside: null }
  // Seeds the cache under the sync status key, so the first render already finds a waiting
  // version.
  client.setQueryData(syncKeys.syncStatus(), { pull: { waiting: { snapshotId: 'one', chosen } } })
  const { result } = renderHook(useChosenVersionNotices, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  // Demands exactly one notice but compares only title and description, so id and actions may
  // change freely.
  expect(result.current).toMatchObject([{ title, description: expect.stringMatching(detail) }])
})

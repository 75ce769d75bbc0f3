// @vitest-environment happy-dom
import { backupKeys } from '@pages/foundation/data/backups/backup-keys'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { QueryClientProvider } from '@tanstack/react-query'
import { createRootRoute, createRouter, RouterContextProvider } from '@tanstack/react-router'
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useWorkspaceNotices } from './use-workspace-notices'

test('a second failed backup is told after the notice of the first was dismissed', async () => {
  let reason: string | null = 'The disk is full.'
  // Only the daily backup request reports the reason; every other request is answered with null.
  const answer = (request: string) => (request === 'getDailyBackupError' ? reason : null)
  // The proxy makes an async function for whichever method is called, so the many hooks behind the
  // list need no stubs of their own.
  const api = new Proxy({}, { get: (_, request: string) => async () => answer(request) })
  Object.assign(window, { api })
  const client = createQueryClient()
  const router = createRouter({ routeTree: createRootRoute() })
  const { result } = renderHook(useWorkspaceNotices, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>
        <RouterContextProvider router={router}>{children}</RouterContextProvider>
      </QueryClientProvider>
    ),
  })
  const expectNotices = (count: number) =>
    waitFor(() => expect(result.current.notices).toHaveLength(count))
  // Changes the answer first, then refetches the startup backup query inside act, so the hook has
  // rendered the new result before the test goes on.
  const checkAgain = (next: string | null) => {
    reason = next
    return act(() => client.refetchQueries({ queryKey: backupKeys.startupBackup() }))
  }
  await expectNotices(1)
  act(() => result.current.dismiss(result.current.notices[0]!.id))
  await expectNotices(0)
  // The same failure found again keeps its id and must stay dismissed.
  await checkAgain(reason)
  await expectNotices(0)
  // One check without a failure makes the hook forget the dismissal, so the identical text
  // afterwards counts as new.
  await checkAgain(null)
  await checkAgain('The disk is full.')
  await expectNotices(1)
})

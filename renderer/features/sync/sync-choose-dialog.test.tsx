// @vitest-environment happy-dom
import { toast } from '@pages/foundation/kit/popups/toast'
import type { PullStatus, WaitingSnapshot } from '@shared/sync/sync-status'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SyncChooseDialog } from './sync-choose-dialog'

const seen: WaitingSnapshot = {
  reason: 'diverged',
  snapshotId: 'one',
  device: 'Boat',
  createdAt: 0,
  restoredFrom: null,
  summary: null,
  chosen: null,
}
/**
 * With no restore date, the notice takes the wording for a choice, and a null putsAside adds no
 * list of changes.
 */
const chosen = { device: 'Boat', restoredFrom: null, putsAside: null }

// The rows take the three ways out of a settled comparison: a chosen version gives a warning,
// nothing waiting and no problem gives the settled notice, and a problem or an unchosen ready
// version goes to the general sync report.
test.each([
  [
    'the other version',
    { waiting: { ...seen, reason: 'ready', chosen } },
    /On Boat, another version was chosen/,
  ],
  ['this one', { waiting: null }, /this computer’s version was kept/],
  ['none that can be read', { waiting: null, problem: 'pull-failed' }, /could not be loaded/],
  ['a merged one', { waiting: { ...seen, reason: 'ready' } }, /Changes are ready to load/],
] as const)('says so when %s was chosen on the other computer meanwhile', async (_, next, told) => {
  let pull: Partial<PullStatus> = { waiting: seen }
  // Spreads the current pull over quiet defaults at the time of the call, so the second comparison
  // sees what the row puts there.
  const syncNow = async () => ({
    pull: { problem: null, workspaces: [], ...pull },
    publish: { problem: null },
    workspaceCopy: null,
  })
  Object.assign(window, { api: { syncNow, chooseSyncVersion: async () => 'nothing-diverged' } })
  const notices: unknown[] = []
  for (const kind of ['success', 'warning', 'error'] as const)
    vi.spyOn(toast, kind).mockImplementation((...notice) => `${notices.push(notice)}`)
  const close = vi.fn()
  const { unmount } = render(
    <QueryClientProvider client={new QueryClient()}>
      <SyncChooseDialog seen={seen} open onClose={close} onClosed={close} />
    </QueryClientProvider>,
  )
  const keep = await screen.findByRole('button', { name: /^Keep this computer’s version/ })
  await vi.waitFor(() => expect(keep).toHaveProperty('disabled', false))

  pull = next
  fireEvent.click(keep)
  await vi.waitFor(() => expect(JSON.stringify(notices)).toMatch(told))
  // One call, because "nothing-diverged" leaves the closing to the comparison that follows.
  expect(close).toHaveBeenCalledOnce()
  // The open prop stays true and close is a mock, so the dialog has to be taken away by hand
  // before the next row.
  unmount()
})

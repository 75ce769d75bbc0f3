// @vitest-environment happy-dom
import { syncKeys } from '@pages/foundation/data/sync/sync-keys'
import { toast } from '@pages/foundation/kit/popups/toast'
import type { WaitingSnapshot } from '@shared/sync/sync-status'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useAtom } from 'jotai'
import { afterEach, expect, test, vi } from 'vitest'
import { syncChooseDialogAtom, useOpenSyncChooseDialog } from './sync-choice'
import { SyncChooseDialog } from './sync-choose-dialog'

// Both rows render the same button, so a row left mounted would give the next one two matches for
// its text.
afterEach(cleanup)

const seen: WaitingSnapshot = {
  reason: 'diverged',
  snapshotId: 'one',
  device: 'Boat',
  createdAt: 0,
  restoredFrom: null,
  summary: null,
  chosen: null,
}
const chosen = { device: 'Boat', restoredFrom: null, putsAside: null }

/**
 * Opener and dialog meet in the atom, as they do in the app. Closing sets it to null, which
 * unmounts the dialog at once without waiting for an animation.
 */
function Sync() {
  const choose = useOpenSyncChooseDialog()
  const [dialog, setDialog] = useAtom(syncChooseDialogAtom)
  const close = () => setDialog(null)
  return (
    <>
      <button type="button" onClick={choose}>
        Choose a version
      </button>
      {dialog?.open && <SyncChooseDialog {...dialog} onClose={close} onClosed={close} />}
    </>
  )
}

test.each([
  [
    'the other version',
    { ...seen, reason: 'ready', chosen },
    /On Boat, another version was chosen/,
  ],
  ['this one', null, /this computer’s version was kept/],
] as const)('says so when %s was chosen on the other computer meanwhile', async (_, next, told) => {
  // syncNow reads this variable at the time of the call, so assigning to it later plays the choice
  // made on the other computer.
  let waiting: WaitingSnapshot | null = seen
  const api = {
    syncNow: async () => ({ pull: { waiting } }),
    chooseSyncVersion: vi.fn(async () => 'nothing-diverged'),
  }
  Object.assign(window, { api })
  const notices: unknown[] = []
  for (const kind of ['success', 'warning'] as const)
    vi.spyOn(toast, kind).mockImplementation((...notice) => `${notices.push(notice)}`)
  const client = new QueryClient()
  // The opener does nothing without a waiting version, so the cache has to hold the conflict
  // before the click.
  client.setQueryData(syncKeys.syncStatus(), { pull: { waiting } })
  render(<Sync />, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  fireEvent.click(screen.getByText('Choose a version'))
  const keep = await screen.findByRole('button', { name: /^Keep this computer’s version/ })
  // The choices stay disabled during the first comparison. Changing the conflict before that ends
  // could settle the dialog without a choice having been made.
  await vi.waitFor(() => expect(keep).toHaveProperty('disabled', false))

  // From here the dialog shows a conflict that no longer exists. The click is answered with
  // "nothing-diverged", which starts a second comparison, and that one finds the new situation and
  // tells it.
  waiting = next
  fireEvent.click(keep)
  await vi.waitFor(() => expect(JSON.stringify(notices)).toMatch(told))
  expect(api.chooseSyncVersion).toHaveBeenCalledOnce()
  // The button is gone because settling has cleared the atom.
  expect(screen.queryByText(/^Keep this computer’s version/)).toBeNull()
})

// @vitest-environment happy-dom
import { syncKeys } from '@pages/foundation/data/sync/sync-keys'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import { expect, it, onTestFinished, vi } from 'vitest'
import { PreparedSnapshotAdopter } from './sync-listeners'

it('loads another computer’s changes once the writer has gone, not when Tab passes the window’s frame', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const adoptPreparedSnapshot = vi.fn(async () => 'not-now')
  vi.stubGlobal('api', { adoptPreparedSnapshot })
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  const client = new QueryClient()
  client.setQueryData(syncKeys.syncStatus(), {
    pull: { waiting: { reason: 'ready', device: 'Attic' } },
  })
  render(
    <QueryClientProvider client={client}>
      <PreparedSnapshotAdopter />
    </QueryClientProvider>,
  )
  const leave = () => {
    hasFocus.mockReturnValue(false)
    window.dispatchEvent(new Event('blur'))
  }

  leave()
  await vi.advanceTimersByTimeAsync(70)
  hasFocus.mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(adoptPreparedSnapshot).not.toHaveBeenCalled()

  leave()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(adoptPreparedSnapshot).toHaveBeenCalledOnce()
})

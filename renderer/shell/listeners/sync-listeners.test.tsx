// @vitest-environment happy-dom
import { syncKeys } from '@pages/foundation/data/sync/sync-keys'
import { useWorkUnderWay } from '@pages/foundation/saves/work-under-way'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react'
import { expect, it, onTestFinished, vi } from 'vitest'
import { PreparedSnapshotAdopter } from './sync-listeners'

const client = new QueryClient()

function Page({ isPlaying }: { isPlaying: boolean }) {
  useWorkUnderWay(isPlaying)
  return (
    <QueryClientProvider client={client}>
      <PreparedSnapshotAdopter />
    </QueryClientProvider>
  )
}

it('loads another computer’s changes once the writer has gone for a while, and nothing is under way', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const adoptPreparedSnapshot = vi.fn(async () => 'not-now')
  vi.stubGlobal('api', { adoptPreparedSnapshot })
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  client.setQueryData(syncKeys.syncStatus(), {
    pull: { waiting: { reason: 'ready', device: 'Attic' } },
  })
  const { rerender } = render(<Page isPlaying={false} />)
  const wait = (minutes: number) => vi.advanceTimersByTimeAsync(minutes * 60_000)
  const leave = () => {
    hasFocus.mockReturnValue(false)
    window.dispatchEvent(new Event('blur'))
  }

  await wait(10)
  leave()
  await wait(1)
  hasFocus.mockReturnValue(true)
  await wait(10)
  leave()
  rerender(<Page isPlaying />)
  await wait(10)
  expect(adoptPreparedSnapshot).not.toHaveBeenCalled()

  rerender(<Page isPlaying={false} />)
  await wait(1)
  expect(adoptPreparedSnapshot).toHaveBeenCalledOnce()
})

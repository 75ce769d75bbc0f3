import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createSyncPublisher } from './create-publisher'
import type { PublishResult } from './publish-pass'

let changeCount = 0
let hasUnpublishedRestore = false
const publish = vi.fn<() => Promise<PublishResult>>()
const onPublished = vi.fn<() => Promise<void>>()
let publisher: ReturnType<typeof createSyncPublisher>

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const sleep = (seconds: number) =>
  new Promise<void>(resolve => void setTimeout(resolve, seconds * 1000))

beforeEach(async () => {
  vi.useFakeTimers()
  publish.mockReset().mockResolvedValue({ status: 'unchanged', databaseSha256: '' })
  publisher = createSyncPublisher({
    publish,
    readChangeCount: () => changeCount,
    isEnabled: () => true,
    hasUnpublishedRestore: () => hasUnpublishedRestore,
    watchMedia: () => null,
    onStatus: () => {},
    onPublished,
  })
  publisher.start()
  await wait(600)
  // What changed before the launch is unknown.
  expect(publish).toHaveBeenCalledOnce()
  publish.mockClear()
})
afterEach(() => {
  publisher.stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('publishes once a write has rested', async () => {
  changeCount += 1
  await wait(14)
  expect(publisher.getStatus().changesWaiting).toBe(true)
  expect(publish).not.toHaveBeenCalled()
  await wait(1)
  expect(publish).toHaveBeenCalledOnce()
  expect(publisher.getStatus().changesWaiting).toBe(false)
})

it('counts changes as waiting until they are published, and the other computers looked at', async () => {
  publish.mockImplementationOnce(async () => {
    await sleep(3)
    return { status: 'published' } as PublishResult
  })
  onPublished.mockImplementationOnce(() => sleep(2))
  changeCount += 1
  await wait(19)
  expect(onPublished).toHaveBeenCalledOnce()
  expect(publisher.getStatus().changesWaiting).toBe(true)
  await wait(1)
  expect(publisher.getStatus().changesWaiting).toBe(false)
})

it('counts a restored backup as waiting from the start', async () => {
  publisher.stop()
  hasUnpublishedRestore = true
  publisher.start()
  hasUnpublishedRestore = false
  expect(publisher.getStatus().changesWaiting).toBe(true)
  await wait(15)
  expect(publisher.getStatus().changesWaiting).toBe(false)
})

it('publishes every minute while the writer never rests', async () => {
  for (let second = 0; second < 200; second += 4) {
    changeCount += 1
    await wait(4)
  }
  expect(publish).toHaveBeenCalledTimes(3)
})

it('reports a full disk, keeps the changes waiting, and retries ever more slowly', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  publish.mockRejectedValue(Object.assign(new Error('Full'), { code: 'ENOSPC' }))
  changeCount += 1
  await wait(600)
  expect(publisher.getStatus()).toMatchObject({ problem: 'disk-full', changesWaiting: true })
  expect(publish).toHaveBeenCalledTimes(7)
})

it('publishes the last write of a quit, but does not wait for a stalled folder', async () => {
  publish.mockReturnValue(new Promise(() => {}))
  publisher.stop()
  changeCount += 1
  const done = vi.fn()
  publisher.publishBeforeQuit(5000).then(done)
  await wait(5)
  expect(publish).toHaveBeenCalledOnce()
  expect(done).toHaveBeenCalled()
})

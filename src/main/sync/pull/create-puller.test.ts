/*
 * Tests when the puller pulls, installs, keeps or drops a copy, with everything around it replaced
 * by small functions and fake timers. `findSnapshot` scripts the next pull, `folder` holds the
 * listener through which a test reports changes, and raising `changeCount` plays a write on this
 * computer. `unseenRestore` lives outside the puller, so it outlasts a restart as a stored value
 * would.
 */
import type { InstalledRestore } from '@shared/sync/sync-status'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { PreparedSnapshot } from '../install/prepare-snapshot'
import { createSyncPuller, type PullerOptions } from './create-puller'
import type { SyncFolderListener } from './watch-sync-folder'

const prepared = { manifest: { device: 'Boat', createdAt: 1 } } as PreparedSnapshot
const pull = vi.fn<PullerOptions['pull']>()
const refreshDevices = vi.fn(async () => null)
let changeCount = 0
let folder: SyncFolderListener
let puller: ReturnType<typeof createSyncPuller>
let unseenRestore: InstalledRestore | null

/**
 * The async variant lets promises settle between timers. The puller's queue would otherwise stand
 * still while the clock runs.
 */
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const sleep = (seconds: number) => new Promise(done => setTimeout(done, seconds * 1000))

/** The next pull finds a snapshot that takes this long to prepare, and then to install. */
const findSnapshot = (prepares: number, installs = 0, found = prepared) =>
  pull.mockImplementationOnce(async ({ canInstall }) => {
    await sleep(prepares)
    // Asked only after preparing, because the answer may change meanwhile: a launch may have
    // stopped waiting or a quit begun. During a launch the question itself begins the install.
    if (!canInstall()) return { status: 'ready', prepared: found }
    await sleep(installs)
    return { status: 'installed' }
  })

const createPuller = () =>
  createSyncPuller({
    pull,
    refreshDevices,
    adopt: async () => ({ status: 'installed' }),
    chooseVersion: async () => 'kept',
    readChangeCount: () => changeCount,
    readConflicts: () => [],
    unseenRestore: {
      get: () => unseenRestore ?? undefined,
      set: restore => {
        unseenRestore = restore
      },
    },
    isEnabled: () => true,
    watch: listener => {
      folder = listener
      return () => {}
    },
    onStatus: () => {},
    onInstalled: () => {},
    publishSoon: () => {},
  })

beforeEach(() => {
  vi.useFakeTimers()
  // The reset also discards scripted answers that a test did not use up, which would otherwise
  // answer the next test's pull.
  pull.mockReset().mockResolvedValue({ status: 'none' })
  unseenRestore = null
  puller = createPuller()
})
afterEach(() => {
  puller.stop()
  vi.useRealTimers()
})

// The launch waits at most 8 s for preparing, but always for an install that has begun. Ready
// after 7.9 s, the second snapshot is installed until 12.9 s. The third misses the bound, so the
// launch goes on at 8 s and the copy is held as ready.
it.each([
  { prepares: 3, installs: 1, launchTakes: 4, waiting: undefined },
  { prepares: 7.9, installs: 5, launchTakes: 12.9, waiting: undefined },
  { prepares: 9, installs: 1, launchTakes: 8, waiting: 'ready' },
])('lets a launch wait $launchTakes s for a snapshot ready after $prepares s', async expected => {
  findSnapshot(expected.prepares, expected.installs)
  const start = performance.now()
  const took = puller.pullOnLaunch(8000).then(() => performance.now() - start)
  await wait(30)
  expect(await took).toBe(expected.launchTakes * 1000)
  expect(puller.getStatus().waiting?.reason).toBe(expected.waiting)
})

it('answers many requests during a pull with one more', async () => {
  findSnapshot(2)
  puller.pullSoon()
  // Lets the first pull start. Requests made before that would share it, and only one call would
  // be counted.
  await wait(1)
  for (let count = 0; count < 3; count += 1) puller.pullSoon()
  await wait(9)
  expect(pull).toHaveBeenCalledTimes(2)
})

it('keeps a prepared copy while another arrives, and drops it at a write here', async () => {
  puller.start()
  findSnapshot(0)
  // Answers every pull after the scripted first one. An arriving snapshot does not replace the
  // result that is already held.
  pull.mockResolvedValue({ status: 'arriving' })
  puller.pullSoon()
  await wait(1)
  await puller.pullSoon()
  expect(puller.getStatus().waiting).toMatchObject({ reason: 'ready', device: 'Boat' })
  // The copy was prepared against the earlier count, so the next tick drops it and requests the
  // third pull.
  changeCount += 1
  await wait(5)
  expect(puller.getStatus().waiting).toBeNull()
  expect(await puller.adoptPrepared()).toBe('nothing-ready')
  expect(pull).toHaveBeenCalledTimes(3)
})

it('keeps a merge ready while the writer types on', async () => {
  puller.start()
  // The merge base is what keeps this copy: a merge compares the databases again when it installs,
  // so five saves in 25 s neither drop it nor cause another pull.
  findSnapshot(0, 0, { ...prepared, mergeBase: { ...prepared, isCertain: true, others: [] } })
  puller.pullSoon()
  for (let save = 0; save < 5; save += 1) {
    await wait(5)
    changeCount += 1
  }
  expect(puller.getStatus().waiting).toMatchObject({ reason: 'ready' })
  expect(pull).toHaveBeenCalledOnce()
})

it('pulls once the folder is quiet, and never for a heartbeat', async () => {
  puller.start()
  folder.onPresence()
  await wait(10)
  expect(refreshDevices).toHaveBeenCalledOnce()
  // The changes come 2 s apart and each starts the quiet time anew, so 6 s pass without a pull. It
  // comes within 3 s of the last change.
  for (let count = 0; count < 3; count += 1) await wait(2).then(folder.onChange)
  expect(pull).not.toHaveBeenCalled()
  await wait(3)
  expect(pull).toHaveBeenCalledOnce()
})

it('tells of a restore until the writer has seen it, whatever is loaded after it, and after a restart', async () => {
  const restore = {
    device: 'Boat',
    restoredFrom: 1,
    previousVersionBackupId: 'before',
    replacedAt: 2,
  }
  const unseen = { ...restore, hasNewer: true }
  const load = async (outcome: object = {}) => {
    pull.mockResolvedValueOnce({ status: 'installed', ...outcome })
    await puller.pullSoon()
    return puller.getStatus().installedRestore
  }
  expect(await load({ restore })).toEqual(restore)
  // An ordinary install does not clear the unread restore, but marks that something newer has been
  // loaded since.
  expect(await load()).toEqual(unseen)
  const restart = () => {
    puller.stop()
    puller = createPuller()
    puller.start()
  }
  restart()
  expect(puller.getStatus().installedRestore).toEqual(unseen)
  puller.markRestoreSeen()
  expect(puller.getStatus().installedRestore).toEqual({ ...unseen, isSeen: true })
  // Only a restore that was marked as seen is cleared by the next install, and it stays away after
  // a restart.
  expect(await load()).toBeNull()
  restart()
  expect(puller.getStatus().installedRestore).toBeNull()
})

it('knows that what a start loads is newer than a restore of which the writer has not read', async () => {
  const restore = { device: 'Boat', restoredFrom: 1, previousVersionBackupId: 'before' }
  unseenRestore = { ...restore, replacedAt: 2 }
  pull.mockResolvedValueOnce({ status: 'installed' })
  // The launch loads before `start` is called, so the stored restore has to be recalled before
  // that pull. Otherwise the install would not count as newer.
  await puller.pullOnLaunch(8000)
  puller.start()
  expect(puller.getStatus().installedRestore).toEqual({ ...restore, replacedAt: 2, hasNewer: true })
})

it('says so when there is no room for what arrived', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  // Only an error code that means a full disk gets its own message. Any other failure is reported
  // as a failed pull.
  for (const [code, problem] of [
    ['SQLITE_FULL', 'no-room-to-load'],
    ['EIO', 'pull-failed'],
  ]) {
    pull.mockRejectedValueOnce(Object.assign(new Error('Failed'), { code }))
    await puller.pullSoon()
    expect(puller.getStatus().problem).toBe(problem)
  }
})

it('installs nothing once a quit has begun', async () => {
  findSnapshot(3)
  puller.pullOnLaunch(8000)
  await wait(1)
  // Stops 1 s into a preparation of 3 s. When the pull then asks whether it may install, the
  // answer is no, and the copy it returns cannot be adopted either.
  puller.stop()
  await wait(9)
  expect(puller.getStatus().lastAdoptedAt).toBeNull()
  expect(await puller.adoptPrepared()).toBe('nothing-ready')
})

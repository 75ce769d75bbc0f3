import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { checkForUpdatesDaily } from './start-updates'
import type { UpdateClient } from './update-client'
import { UpdateManager, type UpdateSurroundings } from './update-manager'

const HOUR_MS = 60 * 60 * 1000

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

const failing = (message: string) => () => Promise.reject(new Error(message))

/** `steps` lists events and calls in their order. */
function setUp(client: Partial<UpdateClient> = {}, surroundings: Partial<UpdateSurroundings> = {}) {
  const steps: string[] = []
  const step = (name: string) => async () => void steps.push(name)
  const manager = new UpdateManager({
    client: {
      check: async () => ({ version: '0.2.0', releaseDate: '' }),
      download: step('download'),
      quitAndInstall: step('quit'),
      ...client,
    },
    currentVersion: '0.1.0',
    isStoreManaged: false,
    notifyRenderer: kind => steps.push(kind),
    backUpBefore: step('backup'),
    pruneBackups: step('prune'),
    countUpdate: step('count'),
    flushEditorSaves: step('flush'),
    ...surroundings,
  })
  return { manager, steps }
}

describe('the update manager', () => {
  it('backs up once before it downloads, and stores the text before it quits', async () => {
    const { manager, steps } = setUp()
    await expect(manager.downloadUpdate()).rejects.toThrow('No update available')
    await manager.checkForUpdates()
    const download = manager.downloadUpdate()
    await expect(manager.downloadUpdate()).rejects.toThrow('already in progress')
    await download
    await manager.installUpdate()
    expect(steps.join(' ')).toBe(
      'update-checking update-available backup prune update-download-starting download count update-downloaded flush quit',
    )
  })

  it('downloads nothing when the backup fails', async () => {
    const { manager, steps } = setUp({}, { backUpBefore: failing('full') })
    await manager.checkForUpdates()
    await expect(manager.downloadUpdate()).rejects.toThrow('safety backup failed')
    expect([steps.slice(2), manager.getUpdateStatus().isDownloading]).toEqual([
      ['update-error'],
      false,
    ])
  })

  it('keeps no more backups than usual when downloads fail again and again', async () => {
    const { manager, steps } = setUp({ download: failing('full') })
    await manager.checkForUpdates()
    await expect(manager.downloadUpdate()).rejects.toThrow('full')
    expect(steps).toContain('prune')
  })

  it('looks again after a download that failed, since the feed may have moved on to another version', async () => {
    const check = vi
      .fn<UpdateClient['check']>(async () => ({ version: '0.3.0', releaseDate: '' }))
      .mockResolvedValueOnce({ version: '0.2.0', releaseDate: '' })
    const { manager } = setUp({ check, download: failing('status 404') })
    await manager.checkForUpdates()
    await expect(manager.downloadUpdate()).rejects.toThrow('status 404')
    await expect
      .poll(() => manager.getUpdateStatus(), { timeout: 3000 })
      .toMatchObject({ isChecking: false, updateAvailable: { version: '0.3.0' } })
  })

  it.each([
    ['fails', '0.2.0', failing('offline')],
    ['finds a newer version', '0.3.0', async () => ({ version: '0.3.0', releaseDate: '' })],
  ])('waits with a download for a check that %s', async (_, version, secondCheck) => {
    let answer = () => {}
    const answered = new Promise<void>(resolve => {
      answer = resolve
    })
    const check = vi
      .fn<UpdateClient['check']>(() => answered.then(secondCheck))
      .mockResolvedValueOnce({ version: '0.2.0', releaseDate: '' })
    const backUpBefore = vi.fn(async () => {})
    const { manager } = setUp({ check }, { backUpBefore })
    await manager.checkForUpdates()
    const daily = manager.checkForUpdates().catch(() => {})
    const download = manager.downloadUpdate()
    answer()
    await daily
    expect(manager.getUpdateStatus().isDownloading).toBe(true)
    await download
    expect(backUpBefore.mock.calls).toEqual([[version]])
  })

  it('does not quit over unsaved text, and keeps the download', async () => {
    const { manager, steps } = setUp({}, { flushEditorSaves: failing('failed') })
    await manager.checkForUpdates()
    await manager.downloadUpdate()
    await expect(manager.installUpdate()).rejects.toThrow("haven't finished saving")
    expect([steps.at(-1), manager.getUpdateStatus().isDownloaded]).toEqual(['update-error', true])
  })

  it('says in plain words why it cannot install, and keeps the download', async () => {
    const full = Object.assign(new Error('ENOSPC'), { code: 'ENOSPC', syscall: 'write' })
    const { manager } = setUp({ quitAndInstall: () => Promise.reject(full) })
    await manager.checkForUpdates()
    await manager.downloadUpdate()
    await expect(manager.installUpdate()).rejects.toThrow('There is no room left on the disk.')
    expect(manager.getUpdateStatus().isDownloaded).toBe(true)
  })

  it.each([
    ['offline', ['update-checking'], /^offline$/],
    ['a bad code signature', ['update-checking', 'update-error'], /could not be verified/],
  ])('tells of %s in a quiet check by %j', async (message, events, reason) => {
    const { manager, steps } = setUp({ check: failing(message) })
    await expect(manager.checkForUpdates({ suppressErrorNotification: true })).rejects.toThrow()
    expect(steps).toEqual(events)
    expect(manager.getUpdateStatus()).toMatchObject({
      isChecking: false,
      checkFailure: expect.stringMatching(reason),
    })
  })

  it.each([
    [{ client: null }, 'no update feed'],
    [{ isStoreManaged: true }, 'Microsoft Store'],
  ])('refuses with %j', (surroundings, message) =>
    expect(setUp({}, surroundings).manager.checkForUpdates()).rejects.toThrow(message),
  )

  it('checks soon after the start, and again after a day that the computer has slept through', async () => {
    vi.useFakeTimers()
    onTestFinished(() => void vi.useRealTimers())
    const { manager, steps } = setUp()
    const countChecks = () => steps.filter(step => step === 'update-checking').length
    checkForUpdatesDaily(manager)
    await vi.advanceTimersByTimeAsync(3 * HOUR_MS)
    expect(countChecks()).toBe(1)
    vi.setSystemTime(Date.now() + 22 * HOUR_MS)
    await vi.advanceTimersByTimeAsync(3 * HOUR_MS)
    expect(countChecks()).toBe(2)
  })
})

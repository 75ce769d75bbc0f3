import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import {
  checkSetup,
  getSetupFromStore,
  initializeSetupStoreRuntime,
} from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { completeSetup, restoreFromExistingFolder } from './enter-workspace'
import { setTutorialCompleted, updateSetupName } from './setup-settings'

describe('going into a workspace', () => {
  let folder: string
  const door = {
    explain: String,
    inspect: vi.fn(),
    flush: vi.fn(async () => {}),
    leave: vi.fn(),
    comeBack: vi.fn(async () => {}),
    restore: vi.fn(async () => {}),
    prepare: vi.fn(async () => {}),
    enter: vi.fn(async () => {}),
    startAgain: vi.fn(async () => {}),
  }

  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'larkspine-setup-'))
    initializeSetupStoreRuntime(openSetupStore(folder))
    vi.clearAllMocks()
    vi.spyOn(console, 'error').mockImplementation(() => {})
  })
  afterEach(() => {
    rmSync(folder, { recursive: true })
    vi.restoreAllMocks()
  })

  it('answers once the workspace is ready, and keeps the day of the first set-up', async () => {
    await completeSetup(folder, ' Tides ', 'Ada ', door)
    const { joinedAt, ...first } = getSetupFromStore()
    expect(first).toEqual({
      setupComplete: true,
      setupCompleted: true,
      theme: 'beta-test',
      name: 'Ada ',
      projectPath: join(folder, 'Tides'),
      tutorial_completed: false,
      currentProjectId: null,
    })
    expect(existsSync(join(folder, 'Tides', 'Larkspine Rorar'))).toBe(true)
    expect(door.enter).toHaveBeenCalledOnce()

    await completeSetup(folder, 'Ebb', 'Ada', door)
    expect(getSetupFromStore().joinedAt).toBe(joinedAt)
    expect(door.startAgain).toHaveBeenCalledOnce()
  })

  it('puts everything back when the database cannot be made ready', async () => {
    door.prepare.mockRejectedValueOnce(new Error('disk full'))
    await expect(completeSetup(folder, 'Tides', 'Ada', door)).rejects.toThrow('disk full')
    expect(checkSetup()).toBe(false)

    await completeSetup(folder, 'Tides', 'Ada', door)
    door.prepare.mockRejectedValueOnce(new Error('disk full'))
    await expect(completeSetup(folder, 'Ebb', 'Eve', door)).rejects.toThrow('disk full')
    expect(getSetupFromStore()).toMatchObject({ name: 'Ada', projectPath: join(folder, 'Tides') })
    expect(door.startAgain).not.toHaveBeenCalled()
    expect(door.comeBack).toHaveBeenCalledTimes(2)
  })

  it('changes nothing while the open workspace holds unsaved text, or for an unfit name', async () => {
    door.flush.mockRejectedValueOnce(new Error('unsaved'))
    await expect(completeSetup(folder, 'Tides', 'Ada', door)).rejects.toThrow('unsaved')
    await expect(completeSetup(folder, 'a/b', 'Ada', door)).rejects.toThrow('not allowed')
    expect(checkSetup()).toBe(false)
    expect(existsSync(join(folder, 'Tides'))).toBe(false)
  })

  it('says why a folder can’t be used, and remembers nothing', async () => {
    writeFileSync(join(folder, 'letter.txt'), '')
    const unfit = completeSetup(join(folder, 'letter.txt'), 'Tides', 'Ada', door)
    await expect(unfit).rejects.toThrow('This folder can’t be used.')
    expect(checkSetup()).toBe(false)
    expect(door.leave).not.toHaveBeenCalled()
  })

  it('takes an impatient second press for the first', async () => {
    await Promise.all([
      completeSetup(folder, 'Tides', 'Ada', door),
      completeSetup(folder, 'Tides', 'Ada', door),
    ])
    expect(door.enter).toHaveBeenCalledOnce()
  })

  it('restores a workspace under the name the writer had', async () => {
    await completeSetup(folder, 'Tides', 'Ada', door)
    const found = join(folder, 'stick', 'Ebb')
    mkdirSync(join(found, 'Larkspine Rorar'), { recursive: true })
    writeFileSync(join(found, 'Larkspine Rorar', 'larkspine-data.db'), '')
    expect(await restoreFromExistingFolder(join(folder, 'stick'), door)).toEqual({
      projectPath: found,
      projectName: 'Ebb',
      username: 'Ada',
    })
    expect(getSetupFromStore()).toMatchObject({ name: 'Ada', tutorial_completed: true })
  })

  it('forgives a tutorial flag before set-up, and refuses an empty name', async () => {
    expect(setTutorialCompleted(true)).toBe(true)
    expect(checkSetup()).toBe(false)
    await completeSetup(folder, 'Tides', 'Ada', door)
    expect(() => updateSetupName('  ')).toThrow('Name cannot be empty')
    expect(updateSetupName(' Eve ')).toMatchObject({ name: 'Eve' })
  })
})

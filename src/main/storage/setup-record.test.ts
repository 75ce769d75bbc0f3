import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import {
  checkSetup,
  getProjectDirSync,
  getSetupFromStore,
  initializeSetupStoreRuntime,
  updateSetupRecord,
} from './setup-record'
import { openSetupStore } from './setup-store'

const record = {
  setupComplete: true,
  theme: 'beta-test',
  name: 'Ada',
  projectPath: join('books', 'Tides'),
  joinedAt: 1,
}

describe('set-up record', () => {
  let folder: string
  let file: string

  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'larkspine-settings-'))
    file = join(folder, 'larkspine-rorar.json')
    initializeSetupStoreRuntime(openSetupStore(folder))
  })
  afterEach(() => rmSync(folder, { recursive: true }))

  it('is absent until set-up is complete', () => {
    expect(checkSetup()).toBe(false)
    expect(getSetupFromStore).toThrow('Setup is not complete')
    expect(() => updateSetupRecord({ name: 'Ada' })).toThrow('Setup is not initialized')
  })

  it('outlives the process, with the fields and keys of a newer program', () => {
    writeFileSync(file, JSON.stringify({ later: [1], setup: { ...record, colour: 'blue' } }))
    initializeSetupStoreRuntime(openSetupStore(folder))
    updateSetupRecord({ currentProjectId: 7 })
    initializeSetupStoreRuntime(openSetupStore(folder))
    expect(getSetupFromStore()).toEqual({
      ...record,
      colour: 'blue',
      currentProjectId: 7,
      setupCompleted: true,
    })
    expect(getProjectDirSync()).toBe(join('books', 'Tides', 'Larkspine Rorar'))
    expect(JSON.parse(readFileSync(file, 'utf8')).later).toEqual([1])
  })

  it('refuses a value of the wrong shape and leaves file and memory as they were', () => {
    const store = openSetupStore(folder)
    store.set('setup', record)
    const before = readFileSync(file, 'utf8')
    expect(() => store.set('setup', { ...record, joinedAt: 'now' as never })).toThrow()
    expect(readFileSync(file, 'utf8')).toBe(before)
    expect(store.get('setup')).toEqual(record)
  })

  it('sets a damaged file aside instead of writing over it', () => {
    writeFileSync(file, '{"setup": {"projectPath": "/books')
    openSetupStore(folder).set('setup', record)
    const aside = readdirSync(folder).find(name => name.includes('damaged'))
    expect(readFileSync(join(folder, aside ?? ''), 'utf8')).toContain('/books')
  })
})

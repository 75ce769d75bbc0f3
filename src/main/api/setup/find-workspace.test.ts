/*
 * Runs the search for workspaces against real folders, since its results hang on depth and on
 * names on the disk. Each case builds its tree in a fresh temporary folder, which is removed
 * afterwards, and compares the returned paths in order.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { findWorkspaces } from './find-workspace'

describe('findWorkspaces', () => {
  let folder: string
  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'larkspine-find-'))
  })
  afterEach(() => rmSync(folder, { recursive: true }))

  const makeWorkspace = (...path: string[]) => {
    const dataFolder = join(folder, ...path, 'Larkspine Rorar')
    mkdirSync(dataFolder, { recursive: true })
    // An empty file is enough: the search goes by the name and kind of the entry and never opens
    // it.
    writeFileSync(join(dataFolder, 'larkspine-data.db'), '')
  }

  it('finds several, and only the chosen one where that is a workspace', async () => {
    makeWorkspace('a', 'b', 'deep')
    makeWorkspace('z')
    makeWorkspace('z', 'Old copies', 'z')
    // Results come level by level: the data folder of "z" lies at depth 2, the other two at depth
    // 4.
    expect(await findWorkspaces(folder)).toEqual(
      [['z'], ['a', 'b', 'deep'], ['z', 'Old copies', 'z']].map(path => join(folder, ...path)),
    )
    // Here the data folder is at depth 1, where the search returns before it reaches "Old copies".
    expect(await findWorkspaces(join(folder, 'z'))).toEqual([join(folder, 'z')])
  })

  it('takes the parent when the data folder itself was chosen', async () => {
    makeWorkspace('Tides')
    expect(await findWorkspaces(join(folder, 'Tides', 'Larkspine Rorar'))).toEqual([
      join(folder, 'Tides'),
    ])
  })

  it('finds a workspace beside the common data folder of the older layout', async () => {
    mkdirSync(join(folder, 'Larkspine Rorar', 'Empty'), { recursive: true })
    // This subfolder only lends its name; the workspace is the sibling made next. "Empty" has no
    // such sibling and yields nothing.
    mkdirSync(join(folder, 'Larkspine Rorar', 'Tides'))
    makeWorkspace('Tides')
    expect(await findWorkspaces(join(folder, 'Larkspine Rorar'))).toEqual([join(folder, 'Tides')])
  })

  it('reads six levels below the chosen folder and no more', async () => {
    // Five names put the data folder at depth 6, the last one read; a sixth name puts it at depth
    // 7.
    makeWorkspace('1', '2', '3', '4', '5')
    expect(await findWorkspaces(folder)).toEqual([join(folder, '1', '2', '3', '4', '5')])
    rmSync(join(folder, '1'), { recursive: true })
    makeWorkspace('1', '2', '3', '4', '5', '6')
    expect(await findWorkspaces(folder)).toEqual([])
  })

  it.each([['backups', 'Tides'], ['.hidden']])('passes over %s', async (...path) => {
    makeWorkspace(...path)
    expect(await findWorkspaces(folder)).toEqual([])
  })

  it('refuses a folder of the right name without a database', async () => {
    mkdirSync(join(folder, 'Larkspine Rorar', 'Tides'), { recursive: true })
    expect(await findWorkspaces(folder)).toEqual([])
  })
})

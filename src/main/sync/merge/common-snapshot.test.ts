import { cpSync, existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createLabel } from '@main/api/label/change-labels'
import { renameSegment } from '@main/api/segment/change-segment'
import { getSetupStore } from '@main/storage/setup-record'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { chapterId, listChapters, query, readChapter, writeChapter } from '../testing/chapters'
import { deviceDirOf, publish, pull } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'

const { on } = syncedPairPerTest()

const LINES = ['a: The tide went out.', 'b: Gulls rose.', 'c: Night fell.']

/** Many short pauses in writing, each of which publishes. */
async function writeOn(name: string, lines: readonly string[], line: number, times = 6) {
  on(name)
  for (let count = 1; count <= times; count += 1) {
    await writeChapter('Ebb', ...lines.with(line, `${'abc'[line]}: ${name} ${count}.`))
    await publish()
  }
}

it.each(['Attic', 'Boat'])(
  'merges on %s although both wrote on for long after the last merge',
  async loadsLast => {
    await writeOn('Attic', LINES, 0, 1)
    await writeOn('Boat', LINES, 2, 1)
    expect(await pull()).toMatchObject({ status: 'installed' })
    await writeOn('Boat', readChapter('Ebb'), 2)
    await writeOn('Attic', LINES.with(0, 'a: Attic 1.'), 0)
    on(loadsLast)
    expect(await pull()).toMatchObject({ status: 'installed' })
    expect(readChapter('Ebb')).toEqual(['a: Attic 6.', 'b: Gulls rose.', 'c: Boat 6.'])
  },
)

/** Until `deliver`, the others see the computer's folder as it is now. */
function holdBackNewsOf(device: string) {
  const kept = mkdtempSync(join(tmpdir(), 'larkspine-held-back-'))
  onTestFinished(() => rmSync(kept, { recursive: true }))
  const copy = (from: string, to: string) => {
    rmSync(to, { recursive: true, force: true })
    if (existsSync(from)) cpSync(from, to, { recursive: true })
  }
  const [folder, before, after] = [deviceDirOf(device), join(kept, 'before'), join(kept, 'after')]
  copy(folder, before)
  return {
    hide: () => {
      copy(folder, after)
      copy(before, folder)
    },
    deliver: () => copy(after, folder),
  }
}

it.each([
  ['Boat', 'had loaded older ones'],
  ['Cabin', 'had never loaded one'],
])('merges with %s, which %s, although it hears late which version was loaded', async name => {
  await writeOn('Attic', LINES, 0, 3)
  const news = holdBackNewsOf(name)
  on(name)
  await pull()
  news.hide()
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())

  for (let day = 0; day < 9; day += 1) {
    await writeOn('Attic', LINES, 0, 2)
    vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000)
  }
  createLabel({ projectId: query<number>('SELECT id FROM projects')[0] ?? 0, name: 'Storm' })
  await publish()
  news.deliver()
  on(name)
  await renameSegment(chapterId('Flood'), 'High water')
  await writeOn(name, LINES.with(0, 'a: Attic 3.'), 2, 1)
  expect(await pull()).toMatchObject({ status: 'installed' })
  expect(readChapter('Ebb')).toEqual(['a: Attic 2.', 'b: Gulls rose.', `c: ${name} 1.`])
  expect(listChapters()).toEqual(['Ebb', 'High water'])
})

describe('another sync folder', () => {
  let goOver: () => void
  beforeEach(() => {
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-sync-'))
    onTestFinished(() => rmSync(folder, { recursive: true }))
    goOver = () => getSetupStore().set('localBackupCopyFolder', folder)
  })

  it('is no reason to ask: a computer that is behind publishes there, and catches up', async () => {
    goOver()
    await writeOn('Attic', LINES, 0, 2)
    on('Boat')
    goOver()
    await publish()
    on('Attic')
    expect(await pull()).toMatchObject({ status: 'none' })
    on('Boat')
    expect(await pull()).toMatchObject({ status: 'installed' })
    expect(readChapter('Ebb')).toEqual(LINES.with(0, 'a: Attic 2.'))
  })

  it.each(['Attic', 'Boat'])(
    'is no reason to ask if both wrote since, and %s was the last to write before',
    async last => {
      on(last)
      await pull()
      await writeChapter('Flood', 'a: It came back late.')
      await publish()
      on('Attic')
      await pull()
      goOver()
      await publish()
      await writeOn('Attic', LINES, 0, 2)
      on('Boat')
      await pull()
      await writeOn('Boat', LINES, 2, 1)
      goOver()
      await publish()
      expect(await pull()).toMatchObject({ status: 'installed' })
      expect(readChapter('Ebb')).toEqual(['a: Attic 2.', 'b: Gulls rose.', 'c: Boat 1.'])
      expect(readChapter('Flood')).toEqual(['a: It came back late.'])
    },
  )

  it('lets the writer choose a version if both wrote before, and waits for none that stayed behind', async () => {
    goOver()
    await writeOn('Attic', LINES, 0, 1)
    await writeOn('Boat', LINES, 2, 1)
    goOver()
    await publish()
    expect(await pull()).toMatchObject({
      status: 'diverged',
      summary: { reason: 'common-ancestor-gone' },
    })
  })
})

import { expect, it } from 'vitest'
import { readChapter, writeChapter } from '../testing/chapters'
import { publish, pull } from '../testing/computers'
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

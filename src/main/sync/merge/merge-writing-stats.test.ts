/*
 * Writes on two computers that start from the same database, merges both ways and compares three
 * sums. An event that is lost or copied twice changes the first sum but not the word count of the
 * chapters.
 */
import { expect, it } from 'vitest'
import { query, writeChapter } from '../testing/chapters'
import { publish, pull } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'

const { on } = syncedPairPerTest()

/** One word more with every save. */
async function writeWords(name: string, chapter: string, count: number) {
  on(name)
  for (let words = 1; words <= count; words += 1) {
    await writeChapter(chapter, `a:${' word'.repeat(words)}`)
  }
  await publish()
}

it('loses no written word when the computers number their events differently', async () => {
  await writeWords('Boat', 'Flood', 6)
  await writeWords('Attic', 'Ebb', 6)
  await pull()
  // One word replaces six, so this event takes words away and has to be carried over as well.
  await writeWords('Boat', 'Flood', 1)
  expect(await pull()).toMatchObject({ status: 'installed' })
  const written = query('SELECT sum(net_words) FROM word_count_events')
  expect(written).toEqual(query('SELECT sum(word_count) FROM segments'))
  expect(written).toEqual(query('SELECT sum(words_written) FROM daily_writing_stats'))
})

/*
 * Tests how revisions are stored at three levels: cutting a text into blocks, a single delta
 * between two cut documents, and whole chains in a workspace database. The first two use small
 * handmade strings. The last saves through the primary history and reads back through
 * `readRevision`; since saved documents may still be cached, tests that depend on the stored
 * payloads or parents push them out first.
 */
import { deflateRawSync } from 'node:zlib'
import { getDb, inTransaction } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { hashString } from '@main/utils/hash'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { recordPrimaryChange, seedPrimaryHistory } from './primary-history'
import { readRevision, readRevisionDocument } from './read-revision'
import { cacheRevision } from './revision-cache'
import { applyDeltaToSplit, encodeSplitDelta } from './revision-encoding'
import { blockPositions, joinDocument, type SplitDocument, splitDocument } from './split-document'

describe('splitDocument', () => {
  // Blocks keep their exact characters, even the spaces in ` 2 `. The cases also cover a nested
  // `content`, brackets and quotes inside strings, `content` as a value, and a repeated key, where
  // the first array is the one cut.
  it.each([
    ['{"type":"doc","content":[{"a":1},{"b":[1,2]}]}', ['{"a":1}', '{"b":[1,2]}']],
    ['{"content":[]}', []],
    ['{"content":[ ]}', []],
    [
      '{"attrs":{"content":[1]},"content":[{"t":"a\\"],\\\\"}, 2 ],"x":[3]}',
      ['{"t":"a\\"],\\\\"}', ' 2 '],
    ],
    ['{"x":"content","y":[1],"content":[4],"content":[5]}', ['4']],
  ])('cuts %s at its blocks and joins it again', (text, blocks) => {
    const document = splitDocument(text)
    expect(document?.blocks).toEqual(blocks)
    expect(document && joinDocument(document)).toBe(text)
  })

  // Null is the answer for a text that has no array under a top-level `content` or that breaks off
  // before its end.
  it.each(['null', '', '[1]', '{"content":5}', '{"content":[1]', '{"content":"[1]"}', '{"a":"'])(
    'leaves %j whole',
    text => expect(splitDocument(text)).toBeNull(),
  )
})

/**
 * The smallest frame around blocks: `split('1', '2')` joins to `{"content":[1,2]}`.
 */
const split = (...blocks: string[]): SplitDocument => ({
  prefix: '{"content":[',
  blocks,
  suffix: ']}',
})
/**
 * Packs any record the way a stored payload is packed, so that tests can supply deltas that the
 * encoder would not write.
 */
const delta = (record: unknown, encoding_version = 2) => ({
  encoding: 'delta' as const,
  encoding_version,
  payload: deflateRawSync(JSON.stringify(record)),
})

describe('a delta', () => {
  // The runs differ by case: the first gives [0, 2], the text 9 and [3, 1]; the moved block gives
  // [2, 1] and [0, 2]; the repeated ones give [0, 1], [0, 2] and [1, 1].
  it.each([
    ['a new block between old ones', ['1', '2', '3', '4'], ['1', '2', '9', '4']],
    ['a moved block', ['1', '2', '3'], ['3', '1', '2']],
    ['a block repeated', ['1', '2'], ['1', '1', '2', '2']],
    ['nothing left', ['1'], []],
  ])('rebuilds %s', (_, before, after) => {
    const parent = split(...before)
    // The changed prefix has to travel in the delta, while the equal suffix is taken from the
    // parent.
    const current = { ...split(...after), prefix: '{"attrs":{},"content":[' }
    const payload = encodeSplitDelta(parent, blockPositions(parent), current, joinDocument(current))
    const row = { encoding: 'delta' as const, encoding_version: 2, payload: payload as Buffer }
    expect(applyDeltaToSplit(parent, row)).toEqual(current)
  })

  it('of the first kind held nodes in place of their text', () => {
    const parent = split('{"type":"a"}', '{"type":"b"}')
    // Version 1 reads the object as a new node, and [1, 1] takes the parent's second node. Under
    // version 2 the same object would be refused, as the next test shows.
    const rebuilt = applyDeltaToSplit(parent, delta({ blocks: [[1, 1], { type: 'c' }] }, 1))
    expect(joinDocument(rebuilt)).toBe('{"content":[{"type":"b"},{"type":"c"}]}')
  })

  // The run [1, 2] would end at 3 in a parent of two blocks. An object is neither text nor a run,
  // and a record without `blocks` fails before anything is unfolded.
  it.each([
    ['out of range', { blocks: [[1, 2]] }],
    ['out of range', { blocks: [{ type: 'paragraph' }] }],
    ['could not be read', { runs: [] }],
  ])('that is %s is refused', (message, record) => {
    expect(() => applyDeltaToSplit(split('1', '2'), delta(record))).toThrow(message)
  })

  it('cannot fill the memory by repeating blocks', () => {
    const parent = split(...Array.from({ length: 1000 }, () => 'x'.repeat(10_000)))
    // Each entry adds 1000 blocks of 10,001 characters, counting separators, so the limit of
    // 268,435,456 is passed at the 27th of 1000 entries.
    const bomb = delta({ blocks: Array.from({ length: 1000 }, () => [0, 1000]) })
    expect(() => applyDeltaToSplit(parent, bomb)).toThrow('too large')
  })
})

describe('stored revisions', () => {
  let id: number
  workspacePerTest()
  beforeEach(() => {
    id = insertSegment(insertProject().id).id
  })

  // Each string becomes a paragraph and so a block of its own; changing one string changes one
  // block.
  const document = (blocks: readonly string[]) =>
    JSON.stringify({
      type: 'doc',
      content: blocks.map(text => ({ type: 'paragraph', content: [{ type: 'text', text }] })),
    })

  /** Saves each text after the one before it and returns the revisions' ids. */
  function record(...texts: (string | null)[]): number[] {
    const states = texts.map(description => ({ name: 'Tide', description, word_count: 0 }))
    const owner = { type: 'segment', id } as const
    // The first text starts the history, and each later one is passed with the state before it, so
    // the order of the texts is the order of the chain.
    return inTransaction(tx =>
      states.map((state, index) =>
        index === 0
          ? seedPrimaryHistory(tx, owner, state, 'create').head_id
          : recordPrimaryChange(tx, owner, states[index - 1] ?? state, state).headId,
      ),
    )
  }

  /** What other documents push out of the cache has to be rebuilt from the database. */
  function emptyCache() {
    // Eight entries fill the cache to its capacity, so a larger capacity needs more of them here.
    // The keys run from 0 down to -7 and stay clear of the revisions' own ids.
    for (let other = 0; other < 8; other += 1) cacheRevision(-other, '', split())
  }

  const encodings = () =>
    getDb()
      .select({ encoding: documentRevisionsTable.encoding })
      .from(documentRevisionsTable)
      .all()
      .map(({ encoding }) => encoding)

  it('come back to the byte, with a new checkpoint after 31 deltas', () => {
    // Hashes compress badly, so the full text stays far larger than a delta that holds one new
    // line.
    const filler = Array.from({ length: 2000 }, (_, line) => hashString(`${line}`))
    const texts = Array.from({ length: 34 }, (_, save) => document([`Rain ${save}`, ...filler]))
    const revisions = record(...texts)
    expect(encodings()).toEqual([
      'checkpoint',
      ...Array.from({ length: 31 }, () => 'delta'),
      'checkpoint',
      'delta',
    ])
    emptyCache()
    // Read in order, each delta finds its parent in the cache from the step before, so one delta
    // is applied at a time.
    for (const [index, revision] of revisions.entries()) {
      expect(readRevision(getDb(), revision).content).toBe(texts[index])
    }
  })

  it('are stored whole where the change is no smaller', () => {
    // One short paragraph leaves a delta nothing to save. The null text has no blocks, so it can
    // be neither told by its parent nor a parent to the text after it.
    record(document(['Rain']), document(['Snow']), null, document(['Fog']))
    expect(encodings()).toEqual(['checkpoint', 'checkpoint', 'checkpoint', 'checkpoint'])
  })

  it('of an empty document read as one with a title', () => {
    const [revision = 0] = record(null)
    expect(readRevisionDocument(getDb(), revision)).toEqual({
      type: 'doc',
      content: [
        { type: 'entityHeading', content: [{ type: 'text', text: 'Tide' }] },
        { type: 'paragraph' },
      ],
    })
  })

  it('never give out a text that is not the recorded one', () => {
    const [revision = 0] = record(document(['Rain']))
    emptyCache()
    // The new payload unpacks and parses well; only the recorded hash tells that it is a different
    // text.
    const change = { payload: deflateRawSync(document(['Rein'])) }
    getDb()
      .update(documentRevisionsTable)
      .set(change)
      .where(eq(documentRevisionsTable.id, revision))
      .run()
    expect(() => readRevision(getDb(), revision)).toThrow('failed integrity verification')
  })

  it('that are each other’s parent end in an error', () => {
    const filler = Array.from({ length: 500 }, (_, line) => hashString(`${line}`))
    const [, one = 0, other = 0] = record(
      ...['a', 'b', 'c'].map(text => document([text, ...filler])),
    )
    // A cached parent would end the walk before it goes round. With the cache filled by others,
    // `one` and `other` lead to each other until the limit.
    emptyCache()
    const isOne = eq(documentRevisionsTable.id, one)
    getDb().update(documentRevisionsTable).set({ parent_id: other }).where(isOne).run()
    expect(() => readRevision(getDb(), other)).toThrow('chain is too long')
  })
})

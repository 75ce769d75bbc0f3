/*
 * Checks how links are read out of a rich text document and how they are then stored. The first
 * group runs the extraction on documents built in memory and compares contexts, targets and
 * counts, with a plain Map standing for the image lookup. The second group saves through a real
 * database, in a transaction, and reads the table back. Its steps build on one another: each save
 * is judged against the rows that the save before it left.
 */
import { getDb, getSqliteConnection, inTransaction } from '@main/db/database'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import type { RichContentNode } from '@shared/content/rich-content'
import { node as block, doc, paragraph, text } from '@shared/content/testing/documents'
import { entityLinksTable } from '@shared/db/schemas/search'
import { describe, expect, it } from 'vitest'
import { extractLinksFromContent } from './extract-entity-links'
import { updateEntityLinks } from './update-entity-links'

/**
 * With the default empty label a mention has no name to show, so its context falls back to the
 * path of its target.
 */
const mention = (entityId: number, labelSnapshot = '', entityType = 'concept') => ({
  type: 'entityMention',
  attrs: { entityType, entityId, labelSnapshot },
})
const linked = (words: string, href: string) => text(words, { type: 'link', attrs: { href } })

describe('extractLinksFromContent', () => {
  const contextOf = (...content: RichContentNode[]) =>
    extractLinksFromContent(doc(paragraph(...content)))[0]?.context

  // with the plural, the cut falls just before a space
  it.each(['keeper', 'keepers'])('cuts the words around a link at whole words: %s', keeper => {
    // The 40 characters before the mention begin with "r began," for "keeper", and the broken "r"
    // goes. For "keepers" they begin with the space before "began".
    const before = `Long before the war began, the northern lighthouse ${keeper} `
    // The 40 characters after the mention end exactly with "passed", yet that word goes too: its
    // space, at index 33, lies within the last ten.
    const after = ' kept a ledger of every ship that passed the cape at night.'
    expect(contextOf(text(before), mention(5, 'Anna Marsh'), text(after))).toBe(
      `...began, the northern lighthouse ${keeper} Anna Marsh kept a ledger of every ship that...`,
    )
  })

  it('keeps the capital of a name that opens a sentence', () => {
    const { type, attrs } = mention(5, 'the captain')
    const opening = { type, attrs: { ...attrs, isCapitalized: true } }
    expect(contextOf(opening, text(' nodded.'))).toBe('The captain nodded.')
  })

  it('never cuts a character in half', () => {
    // Each moon takes two UTF-16 units, so the 40 units kept on a side hold at most twenty of
    // them.
    const moons = '🌙'.repeat(30)
    const context = contextOf(text(`a${moons}`), mention(5, 'Wren'), text(`${moons}a`)) ?? ''
    expect(context).toMatch(/^\.\.\.(🌙){19,20}Wren(🌙){19,20}\.\.\.$/u)
  })

  it('gathers what a document points at, once for each target', () => {
    const cell = block(
      'tableCell',
      paragraph(linked('Wren', '/concepts/5'), text(' '), mention(9, '', 'segment')),
    )
    // The mentions in the title and in the summary lie outside the blocks that give context, so
    // neither is expected below. The list item holds a paragraph, which would count its links
    // twice if both were read as blocks.
    const document = doc(
      block('entityHeading', mention(1, 'In the title')),
      paragraph(text('Once, '), mention(5, 'Wren')),
      block('table', block('tableRow', cell)),
      block('details', block('detailsSummary', mention(2, 'In a summary'))),
      block(
        'bulletList',
        block('listItem', paragraph(linked('old', '/chapters/12'), linked('n', '/notes/3'))),
      ),
      paragraph(
        linked('a', '/concepts/12/'),
        linked('b', '/notes/x'),
        linked('c', 'https://a.test'),
        mention(0),
      ),
      { type: 'image', attrs: { imageId: 7, alt: ' A map ' } },
      { type: 'image', attrs: { src: 'uploaded-image://thumb' } },
      { type: 'image', attrs: { src: 'unknown' } },
    )
    const link = (targetType: string, targetId: number, context: string, occurrenceCount = 1) => ({
      targetType,
      targetId,
      context,
      occurrenceCount,
    })
    // Concept 5 is met in the paragraph and again in the table, so it counts 2 and keeps the first
    // context. Both links of the list item share the joined text "oldn". The last paragraph yields
    // nothing: its paths do not fit, one address is foreign, and id 0 is no target.
    expect(extractLinksFromContent(document, new Map([['uploaded-image://thumb', 8]]))).toEqual([
      link('concept', 5, 'Once, Wren', 2),
      link('segment', 9, 'Wren /segments/9'),
      link('segment', 12, 'oldn'),
      link('note', 3, 'oldn'),
      link('image', 7, 'A map'),
      link('image', 8, 'Image block'),
    ])
    expect(extractLinksFromContent(null)).toEqual([])
  })
})

describe('updateEntityLinks', () => {
  workspaceForAllTests()

  it('writes only when a link has changed', () => {
    const project = insertProject()
    const { id } = insertSegment(project.id)
    const image = insertImage(project.id)
    const save = (document: unknown) =>
      inTransaction(tx => updateEntityLinks(tx, project.id, { type: 'segment', id }, document))
    const stored = () =>
      getDb()
        .select()
        .from(entityLinksTable)
        .all()
        .map(row => `${row.target_type} ${row.target_id} ${row.context}`)
    // The picture has no imageId, so its row must be found by src. The alt text ends in half a
    // surrogate pair, which has to go before storing: the stored context must equal the extracted
    // one, or the second save would write again.
    const picture = {
      type: 'image',
      attrs: { src: 'uploaded-image://map-small', alt: 'half \ud83c' },
    }
    const document = doc(paragraph(text('Dear '), mention(5, 'Wren')), picture)

    expect(save(document)).toBe(true)
    expect(stored()).toEqual(['concept 5 Dear Wren', `image ${image.id} half`])
    // SQLite's total_changes() counts the rows written since the connection opened, so an equal
    // number proves that the second save did not even rewrite identical rows.
    const changesBefore = getSqliteConnection().prepare('SELECT total_changes()').pluck().get()
    expect(save(document)).toBe(false)
    expect(getSqliteConnection().prepare('SELECT total_changes()').pluck().get()).toBe(
      changesBefore,
    )
    // The target is the same and only the words around it differ, which is enough to count as a
    // change.
    expect(save(doc(paragraph(text('My '), mention(5, 'Wren')), picture))).toBe(true)
    expect(stored()).toEqual(['concept 5 My Wren', `image ${image.id} half`])
    // A document without content drops both stored rows, which is a change; the next save finds
    // nothing on either side and reports none.
    expect(save(null)).toBe(true)
    expect(save(null)).toBe(false)
    expect(stored()).toEqual([])
  })
})

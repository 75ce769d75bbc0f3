/*
 * Pins how addresses and mentions of entities are read, and how the title at the head of a
 * document is made from them. The cases follow the data: an address becomes a type and an id, a
 * mention or link gets complete attributes, a mention yields a label, and a title turns mentions
 * into plain text with that label. Only constants and small builders are shared, so no case
 * depends on another having run.
 */
import { describe, expect, it } from 'vitest'
import { parseEntityHref } from './entity-href'
import { getEntityMentionLabel, normalizeEntityMentions, relabelled } from './entity-mentions'
import { richContentToPlainText } from './plain-text'
import { doc, title as heading, node, paragraph, text, withAttrs } from './testing/documents'
import {
  getTitleFromDocument,
  normalizeTitleDocument,
  withoutLeadingTitle,
  withTitle,
} from './title'

const mention = (attrs: Record<string, unknown>) => withAttrs(attrs, node('entityMention'))
const linkTo = (href: string) => ({ type: 'link', attrs: { href } })

describe('parseEntityHref', () => {
  // The id is read as a number, so `007` comes back as 7 and the address is rebuilt from it. The
  // older `/chapters` path gives a segment. A trailing slash, a lacking first slash, a negative id
  // or an unknown kind each give null.
  it.each([
    ['/chapters/12', { entityType: 'segment', entityId: 12, href: '/segments/12' }],
    ['/concepts/007', { entityType: 'concept', entityId: 7, href: '/concepts/7' }],
    ['/concepts/7/', null],
    ['concepts/7', null],
    ['/concepts/-7', null],
    ['/notes/7', null],
  ])('reads %s', (href, target) => expect(parseEntityHref(href)).toEqual(target))
})

describe('normalizeEntityMentions', () => {
  it.each([
    [
      'stored type and id win over a stale target',
      { entityType: 'concept', entityId: 5, href: '/segments/9', labelSnapshot: 'Wren', extra: 1 },
      { entityType: 'concept', entityId: 5, href: '/concepts/5', labelSnapshot: 'Wren', extra: 1 },
    ],
    [
      'a target of the older kind gives type and id',
      { href: '/chapters/3', label: 'Storm' },
      {
        entityType: 'segment',
        entityId: 3,
        href: '/segments/3',
        labelSnapshot: 'Storm',
        label: 'Storm',
      },
    ],
  ])('%s', (_name, before, after) => {
    const { attrs } = normalizeEntityMentions(mention(before)) as ReturnType<typeof mention>
    // Both defaults are filled in where the mention has none. Attributes nobody asked for, such as
    // `extra` and the older `label`, have to survive.
    expect(attrs).toEqual({ displayMode: 'canonical', aliasId: null, ...after })
  })

  it('leaves a mention without a usable target as it was written', () => {
    // Id 0 counts as no id, and there is no address to fall back on. Such a mention does not even
    // get the default attributes.
    for (const attrs of [{ entityType: 'concept', entityId: 0 }, { href: '/notes/3' }, {}]) {
      expect(normalizeEntityMentions(mention(attrs))).toEqual(mention(attrs))
    }
  })

  it('turns a plain link to an entity into a mention, and only that', () => {
    const link = (href: string, ...marks: string[]) => text('Wren', linkTo(href), ...marks)
    // A second mark, an unknown kind of entity and an outside address each keep the link a link.
    const kept = [link('/concepts/5', 'bold'), link('/notes/5'), link('https://a.test')]
    const document = doc(paragraph(link('/concepts/5'), ...kept))
    const mentioned = mention({
      entityType: 'concept',
      entityId: 5,
      href: '/concepts/5',
      labelSnapshot: 'Wren',
      displayMode: 'canonical',
      aliasId: null,
    })
    expect(normalizeEntityMentions(document)).toEqual(doc(paragraph(mentioned, ...kept)))
  })

  it('keeps the blanks that were linked along with a name', () => {
    const attrs = { href: '/concepts/5', title: 'Ahab' }
    // The neighbouring texts have no blanks of their own: if the linked ones were lost with the
    // mark, this would read "ThenAhabwent".
    const linked = text(' Ahab ', { type: 'link', attrs })
    const document = doc(paragraph(text('Then'), linked, text('went')))
    expect(richContentToPlainText(normalizeEntityMentions(document), 'asWritten')).toBe(
      'Then Ahab went',
    )
  })

  it('keeps words that are linked to an entity with another name', () => {
    const attrs = { href: '/concepts/5', title: 'Wren' }
    const linked = (words: string) => doc(paragraph(text(words, { type: 'link', attrs })))
    // A mention shows the entity's name, so converting this link would replace the writer's words
    // with "Wren".
    expect(normalizeEntityMentions(linked('the old ferryman'))).toEqual(linked('the old ferryman'))
    // The same link around the name itself is converted, which proves that the words made the
    // difference above.
    expect(normalizeEntityMentions(linked('Wren'))).not.toEqual(linked('Wren'))
  })
})

describe('getEntityMentionLabel', () => {
  const alias = { displayMode: 'alias', labelSnapshot: 'Then' }
  // Lower case reaches only a leading "The": "The Old City" becomes "the Old City", while "Los
  // Angeles" keeps its capital.
  const inTheCity = { labelSnapshot: 'The City', isCapitalized: false }
  // The order of choice is a live alias that is not blank, the live name, the snapshot, the older
  // `label`, and last a placeholder for the type, which is a concept when none is known.
  it.each([
    [alias, { alias: 'Alias', canonical: 'Name' }, 'Alias'],
    [alias, { alias: '  ', canonical: 'Name' }, 'Name'],
    [alias, {}, 'Then'],
    [{ labelSnapshot: ' ', label: 'Older' }, {}, 'Older'],
    [{ entityType: 'segment' }, {}, 'Untitled Segment'],
    [null, {}, 'Untitled Concept'],
    [inTheCity, { canonical: 'The Old City' }, 'the Old City'],
    [inTheCity, { canonical: 'Los Angeles' }, 'Los Angeles'],
  ])('%j with %j reads %s, also in a copy', (attributes, live, label) => {
    expect(getEntityMentionLabel(attributes, live)).toBe(label)
    // The copy is read without live names, so `relabelled` has to store enough for the same label
    // to come out again.
    expect(getEntityMentionLabel(relabelled(attributes ?? {}, label))).toBe(label)
  })
})

describe('titles', () => {
  it('puts the title before a text that has none, and drops nothing', () => {
    const document = normalizeTitleDocument(doc(paragraph(text('Once'))), ' Storm ')
    expect(document).toEqual(doc(heading(text('Storm')), paragraph(text('Once'))))
  })

  it('keeps the place and look of a blank title', () => {
    const blank = { type: 'entityHeading', attrs: { textAlign: 'center' }, content: [text('  ')] }
    // The heading counts as blank because its only text trims to nothing. The fallback is empty as
    // well, so "Untitled" steps in, and the missing body becomes an empty paragraph.
    const document = normalizeTitleDocument(doc(blank), '')
    const titled = { ...blank, content: [text('Untitled')] }
    expect(document).toEqual(doc(titled, { type: 'paragraph' }))
  })

  it('reads mentions in a title as the words they show, and two lines as one', () => {
    const title = heading(text('Of', 'bold'), node('hardBreak'), mention({ labelSnapshot: 'Wren' }))
    const document = normalizeTitleDocument(doc(title, paragraph()), 'x')
    // The break becomes an unmarked space, and bold stays on its own run: the pieces are not
    // merged.
    expect(document.content?.[0]).toEqual(heading(text('Of', 'bold'), text(' '), text('Wren')))
    for (const each of [document, doc(title)])
      expect(getTitleFromDocument(each, 'x')).toBe('Of Wren')
  })

  it('makes a document of anything', () => {
    for (const value of [null, 'text', 7, [], {}, { content: 'x' }]) {
      // Two blocks are the least a titled document has: the heading and one paragraph.
      expect(normalizeTitleDocument(value, 'Storm').content).toHaveLength(2)
      expect(withoutLeadingTitle(value)).toMatchObject(doc({ type: 'paragraph' }))
      // A blank fallback is no title either.
      expect(getTitleFromDocument(value, ' ')).toBe('Untitled')
    }
  })

  it('renames without touching the look of the title', () => {
    const old = { type: 'entityHeading', attrs: { blockId: 'b' }, content: [text('Old', 'bold')] }
    // `withTitle` replaces the whole content of the heading, so bold goes with the old words,
    // while attributes such as `blockId` stay.
    const renamed = withTitle(doc(old, paragraph(text('Once'))), ' New ')
    expect(renamed).toEqual(doc({ ...old, content: [text('New')] }, paragraph(text('Once'))))
    // A blank new name neither keeps "New" nor uses the fallback "x": `withTitle` has already
    // written "Untitled" into the heading.
    expect(getTitleFromDocument(withTitle(renamed, '  '), 'x')).toBe('Untitled')
  })
})

/*
 * Checks external links from the spelling of an address up to the rewriting of documents. The
 * first two groups need no database; the last one works on a test workspace, with a new project
 * for each test. There, texts are built with small helpers, stored as JSON and changed through the
 * public functions, after which the tables are read directly to see what was rewritten, recorded
 * or left alone.
 */
import { getDb, inTransaction } from '@main/db/database'
import { insertConcept, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspaceForAllTests } from '@main/db/testing/workspace-per-test'
import { conceptsTable } from '@shared/db/schemas/concept'
import { documentRevisionsTable } from '@shared/db/schemas/document-history'
import { notesTable } from '@shared/db/schemas/note'
import { externalLinkOccurrencesTable, projectExternalLinksTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { createProjectBlock, getProjectBlocks } from '../block/project-blocks'
import { normalizeExternalUrl } from '../external-link-index/external-url'
import { extractExternalLinksFromContent } from '../external-link-index/extract-external-links'
import { updateExternalLinks } from '../external-link-index/update-external-links'
import { createFolder } from '../folder/create-folder'
import { getFolderById } from '../folder/get-folder'
import { updateFolder } from '../folder/update-folder'
import {
  createExternalLink,
  deleteExternalLink,
  getProjectExternalLinks,
  syncProjectExternalLinks,
  updateExternalLink,
} from './external-links'

/**
 * Further marks follow the link mark, so a test can show that bold outlives a change or removal of
 * the link.
 */
const linked = (text: string, attrs: object, ...marks: object[]) => ({
  type: 'text',
  text,
  marks: [{ type: 'link', attrs }, ...marks],
})
const plain = (text: string) => ({ type: 'text', text })
const doc = (...paragraphs: object[][]) => ({
  type: 'doc',
  content: paragraphs.map(content => ({ type: 'paragraph', content })),
})

describe('normalizeExternalUrl', () => {
  // Host case, the default port 443, stray white space and the two ways to write a DOI are
  // levelled, so equal addresses compare as equal strings.
  it.each([
    ['HTTPS://Example.COM:443', 'https://example.com/'],
    [' https://exa mple.com/a\n b ', 'https://example.com/ab'],
    ['doi: 10.1000/182', 'https://doi.org/10.1000/182'],
    ['10.1000/182', 'https://doi.org/10.1000/182'],
  ])('spells %j the one way', (address, url) => {
    expect(normalizeExternalUrl(address).url).toBe(url)
  })

  // An address without a scheme is not completed to https; it is refused with another message than
  // a wrong scheme.
  it.each([
    [' ', 'URL is required'],
    ['example.com', 'Enter a valid https URL or DOI'],
    ['http://example.com', 'External links must use https'],
    ['javascript:alert(1)', 'External links must use https'],
  ])('refuses %j', (address, message) => {
    expect(() => normalizeExternalUrl(address)).toThrow(message)
  })
})

describe('extractExternalLinksFromContent', () => {
  it('finds each use with the words around it, and no way inside the project', () => {
    const guide = { href: 'https://a.test/guide', 'data-external-link-id': '7' }
    // The two marks share id 7 although bold splits the phrase. The second paragraph holds what is
    // to be skipped: a path inside the application and an http address.
    const document = doc(
      [
        plain('Read the '),
        linked('field ', guide, { type: 'bold' }),
        linked('guide', guide),
        plain(' first.'),
      ],
      [
        plain('Then '),
        { type: 'entityMention', attrs: { labelSnapshot: 'Mara' } },
        plain(' packs.'),
        linked('Wren', { href: '/concepts/5' }),
        linked('x', { href: 'http://b.test' }),
      ],
    )
    // The context joins the paragraphs with a space and takes in the mention's label. The words of
    // skipped links count too, hence "packs.Wrenx".
    const context = 'Read the field guide first. Then Mara packs.Wrenx'
    const use = { url: 'https://a.test/guide', domain: 'a.test', externalLinkId: 7, context }
    // The text "field " comes out trimmed, and the split phrase yields two occurrences.
    expect(extractExternalLinksFromContent(JSON.stringify(document))).toEqual([
      { ...use, title: 'field', linkText: 'field' },
      { ...use, title: 'guide', linkText: 'guide' },
    ])
    expect(extractExternalLinksFromContent('Once upon a time')).toEqual([])
  })
})

describe('external links of a project', () => {
  let projectId: number
  workspaceForAllTests()
  beforeEach(() => {
    projectId = insertProject().id
  })

  const create = (url: string, title: string) => createExternalLink({ projectId, url, title })
  const titles = () => getProjectExternalLinks(projectId).map(({ title }) => title)
  const usesOf = (linkId: number) =>
    getDb()
      .select()
      .from(externalLinkOccurrencesTable)
      .where(eq(externalLinkOccurrencesTable.external_link_id, linkId))
      .all()

  it('are added by saves, which leave the titles of known ones to the writer', () => {
    const known = create('https://a.test', 'Tide tables')
    const source = { type: 'segment', id: insertSegment(projectId).id } as const
    const document = doc([
      linked('here', { href: 'https://a.test' }),
      linked('there', { href: 'https://b.test' }),
    ])

    const save = (text: unknown) =>
      inTransaction(tx => updateExternalLinks(tx, projectId, source, text))
    // The second save finds the same usages and reports no change. The link to b.test was unknown,
    // so it was added with its text "there" as title, while "here" did not replace "Tide tables".
    expect(save(document)).toBe(true)
    expect(save(document)).toBe(false)
    expect(titles().sort()).toEqual(['Tide tables', 'there'])
    expect(getProjectExternalLinks(projectId).find(({ id }) => id === known.id)).toMatchObject({
      usage_count: 1,
      last_used_at: expect.any(String),
    })
    // Empty content removes the occurrences but keeps both links, now at zero.
    save(null)
    expect(getProjectExternalLinks(projectId).map(each => each.usage_count)).toEqual([0, 0])
  })

  it('keep their title when they are linked once more, unless a new one is typed', () => {
    const link = (title: string, keepsTitle: boolean) =>
      createExternalLink({ projectId, url: 'https://a.test', title, keepsTitle }).title
    // The three calls share an address, so they reach one link: keepsTitle true keeps the first
    // title, false overwrites it.
    expect(link('Tide tables', true)).toBe('Tide tables')
    expect(link('here', true)).toBe('Tide tables')
    expect(link('Tide tables of 1890', false)).toBe('Tide tables of 1890')
  })

  it('carry a change into every live document, its history included', () => {
    const link = create('https://a.test', 'Old')
    // The id outranks the href: this mark belongs to the link although its address is a different
    // one.
    const byId = linked('one', {
      href: 'https://elsewhere.test',
      'data-external-link-id': String(link.id),
      rel: 'x',
    })
    const byAddress = linked('two', { href: 'https://A.test' }, { type: 'bold' })
    const text = JSON.stringify(doc([byId, byAddress, linked('other', { href: 'https://c.test' })]))
    // Being read-only does not exempt a segment from the change, whereas the deleted concept below
    // must keep its text.
    const segment = insertSegment(projectId, { description: text, readonly: 1 })
    const concept = insertConcept(projectId, { description: text, deleted_at: new Date() })
    // The quotes around this word are escaped in JSON, so it must not make the segment look like
    // one with a link.
    const untouched = insertSegment(projectId, {
      description: JSON.stringify(doc([plain('"link"')])),
    })
    const note = getDb()
      .insert(notesTable)
      .values({ project_id: projectId, content: text })
      .returning()
      .get()
    const folder = createFolder(projectId)
    updateFolder({ id: folder.id, description: JSON.parse(text) })
    createProjectBlock({ projectId, name: 'Sources', contentJson: JSON.parse(text) })
    // Folder and block texts are rewritten too, yet they appear neither in changedDocuments nor in
    // the usage count.
    const textsWithoutIndex = () => [
      getFolderById(folder.id).description,
      getProjectBlocks(projectId)[0]?.content_json,
    ]

    const { changedDocuments, ...changed } = updateExternalLink(link.id, {
      url: 'https://b.test',
      title: ' New ',
    })
    expect(changedDocuments).toEqual([
      { type: 'segment', id: segment.id },
      { type: 'note', id: note.id },
    ])
    // Two uses in the segment and two in the note make 4; the mark to c.test belongs to another
    // link.
    expect(changed).toMatchObject({ title: 'New', url: 'https://b.test/', usage_count: 4 })
    const target = {
      href: 'https://b.test/',
      title: 'New',
      'data-external-link': 'true',
      'data-external-link-id': String(link.id),
    }
    const stored = getDb()
      .select()
      .from(segmentsTable)
      .where(eq(segmentsTable.id, segment.id))
      .get()
    // The extra attribute rel and the bold mark survive, while the link's own attributes are
    // replaced.
    const rewritten = doc([
      linked('one', { ...target, rel: 'x' }),
      linked('two', target, { type: 'bold' }),
      linked('other', { href: 'https://c.test' }),
    ])
    expect(JSON.parse(stored?.description ?? '')).toEqual(rewritten)
    expect(textsWithoutIndex()).toEqual([rewritten, rewritten])
    expect(getDb().select().from(documentRevisionsTable).all()).toHaveLength(2)
    expect(
      getDb().select().from(conceptsTable).where(eq(conceptsTable.id, concept.id)).get()
        ?.description,
    ).toBe(text)
    expect(
      getDb().select().from(segmentsTable).where(eq(segmentsTable.id, untouched.id)).get()
        ?.updated_at,
    ).toEqual(untouched.updated_at)

    // The note is not part of a mark, so no text has to change.
    expect(updateExternalLink(link.id, { note: 'For later' }).changedDocuments).toEqual([])
    expect(deleteExternalLink(link.id).changedDocuments).toHaveLength(2)
    expect(usesOf(link.id)).toEqual([])
    const { description } = getDb()
      .select()
      .from(segmentsTable)
      .where(eq(segmentsTable.id, segment.id))
      .get()!
    const unlinked = doc([
      plain('one'),
      { ...plain('two'), marks: [{ type: 'bold' }] },
      linked('other', { href: 'https://c.test' }),
    ])
    expect(JSON.parse(description ?? '')).toEqual(unlinked)
    expect(textsWithoutIndex()).toEqual([unlinked, unlinked])
    // The link is gone by now; a second deletion gives an empty result, not an error.
    expect(deleteExternalLink(link.id).changedDocuments).toEqual([])
  })

  it('refuse a change that cannot be kept, and leave every document as it was', () => {
    const link = create('https://a.test', 'A')
    create('https://b.test', 'B')
    const text = JSON.stringify(doc([linked('a', { href: 'https://a.test' })]))
    const segment = insertSegment(projectId, { description: text })
    // The address is held by link B, the title is blank after trimming, and the last id is
    // unknown. Each call throws before it reaches a text.
    expect(() => updateExternalLink(link.id, { url: 'https://b.test' })).toThrow('already exists')
    expect(() => updateExternalLink(link.id, { title: ' ' })).toThrow('Title is required')
    expect(() => updateExternalLink(99_999, {})).toThrow('External link with id 99999 not found')
    const stored = getDb()
      .select()
      .from(segmentsTable)
      .where(eq(segmentsTable.id, segment.id))
      .get()
    expect(stored?.description).toBe(text)
  })

  it('are counted anew from the texts', () => {
    const link = create('https://a.test', 'A')
    const text = JSON.stringify(doc([linked('a', { href: 'https://a.test' })]))
    insertSegment(projectId, { description: text })
    const trashed = insertConcept(projectId, { description: text, deleted_at: new Date() })
    const source = { type: 'concept', id: trashed.id } as const
    // Records a use for the deleted concept on purpose, so that the recount has a stale row to
    // remove; just the segment's use may remain.
    inTransaction(tx => updateExternalLinks(tx, projectId, source, text))
    syncProjectExternalLinks(projectId)
    expect(usesOf(link.id)).toMatchObject([{ source_type: 'segment' }])
    const row = getDb()
      .select()
      .from(projectExternalLinksTable)
      .where(eq(projectExternalLinksTable.id, link.id))
      .get()
    expect(row?.usage_count).toBe(1)
  })
})

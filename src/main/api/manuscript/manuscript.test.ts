import { removing, undoRemoval } from '@main/api/removal/removal'
import { getDb, getSqliteConnection } from '@main/db/database'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { manuscriptIpcHandlers as api } from '@main/routes/manuscript'
import { wordCountEventsTable } from '@shared/db/schemas/writing-stats'
import { beforeEach, describe, expect, it } from 'vitest'
import { deleteManuscriptEntry } from './change-entry'
import type { NewManuscriptEntry } from './inputs'

let projectId: number
let id: number

workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
  id = api.createManuscript(projectId, 'Tides', '').id
})

const detail = () => api.getManuscriptById(id)!
const titles = () => detail().entries.map(({ title }) => title)
const sectionId = (index: number) => detail().sections[index]!.id
const add = (title: string, more: Partial<NewManuscriptEntry> = {}) =>
  api.createManuscriptEntry({ manuscript_id: id, entry_type: 'title', title, ...more })
const addSegment = (title: string, more: Partial<NewManuscriptEntry> = {}) =>
  add(title, {
    entry_type: 'segment',
    segment_id: insertSegment(projectId, { word_count: 10 }).id,
    ...more,
  })
const setTrashed = (segmentId: number | null, at: number | null) =>
  getSqliteConnection()
    .prepare('UPDATE segments SET deleted_at = ? WHERE id = ?')
    .run(at, segmentId)

it('starts a manuscript with three sections numbered like a book', () => {
  expect(detail().sections).toMatchObject([
    {
      kind: 'front_matter',
      pageNumbering: { style: 'roman_lower' },
      runningVisibility: { showHeader: false },
    },
    { kind: 'body', pageNumbering: { mode: 'restart' }, startRule: 'recto' },
    { kind: 'back_matter', pageNumbering: { mode: 'continue' }, startRule: 'recto' },
  ])
  expect(detail()).not.toHaveProperty('cover')
  expect(api.createManuscript(projectId, 'Second')).toMatchObject({ position: 2, status: 'draft' })
})

it('counts occurrences and words, without front matter and the trash', () => {
  const { segment_id } = addSegment('One')
  addSegment('Again', { segment_id })
  addSegment('Preface', { section_id: sectionId(0) })
  expect(
    detail().entries.map(entry => [entry.title, entry.occurrenceIndex, entry.occurrenceCount]),
  ).toEqual([
    ['Preface', 1, 1],
    ['One', 1, 2],
    ['Again', 2, 2],
  ])
  expect(detail().stats).toEqual({ totalWords: 20, segments: 3 })
  setTrashed(segment_id, 1)
  expect(detail().stats).toEqual({ totalWords: 0, segments: 1 })
  expect(api.getManuscriptContent(id)).toHaveLength(1)
})

it('merges section rules and format keys, and removes a key set to null', () => {
  api.updateManuscript(id, {
    format: { configPatch: { marginTopPx: 120, marginLeftPx: 9000 } },
    sectionPageNumbering: { body: { startAt: 3.7 } },
    sectionRunningVisibility: { body: { showFooter: false } },
  })
  const { format } = api.updateManuscript(id, { format: { configPatch: { marginTopPx: null } } })
  expect(format.config).toEqual({ marginLeftPx: 9000 })
  expect(detail().sections[1]).toMatchObject({
    pageNumbering: { startAt: 3 },
    runningVisibility: { showHeader: true, showFooter: false },
  })
  expect(
    api.updateManuscript(id, { format: { resetConfig: true, configPatch: { marginTopPx: 1 } } })
      .format.config,
  ).toEqual({})
})

it('counts the words of descriptions as written', () => {
  api.updateManuscript(id, { description: 'three short words' })
  api.updateManuscriptEntry(add('One', { description: 'two words' }).id, { description: null })
  const events = getDb().select().from(wordCountEventsTable).all()
  expect(events.map(event => [event.entity_type, event.net_words])).toEqual([
    ['manuscript', 3],
    ['manuscript_entry', 2],
    ['manuscript_entry', -2],
  ])
})

describe('entries', () => {
  it('land beside their neighbour', () => {
    const first = add('B')
    add('D')
    add('A', { placement: { entryId: first.id, side: 'before' } })
    add('C', { placement: { entryId: first.id, side: 'after' } })
    expect(titles()).toEqual(['A', 'B', 'C', 'D'])
  })

  it('land beside their neighbour also where an undone removal gave two of them one position', () => {
    const [a, b, c, d] = [add('A'), add('B'), add('C'), add('D')]
    const { offer } = removing(() => deleteManuscriptEntry(b.id))
    const order = [a, d, c].map(({ id }) => ({ id, sectionId: sectionId(1) }))
    api.reorderManuscriptEntries(id, order, d.id)
    undoRemoval(offer!.undoId)
    expect(titles()).toEqual(['A', 'B', 'D', 'C'])
    add('Behind B', { placement: { entryId: b.id, side: 'after' } })
    add('Before D', { placement: { entryId: d.id, side: 'before' } })
    expect(titles()).toEqual(['A', 'B', 'Behind B', 'Before D', 'D', 'C'])
  })

  it('are reordered without the trashed ones, which come back where they stood', () => {
    const [hidden, a, b] = [addSegment('Hidden'), add('A'), add('B')]
    setTrashed(hidden.segment_id, 1)
    const order = [
      { id: b.id, sectionId: sectionId(1) },
      { id: a.id, sectionId: sectionId(2) },
    ]
    expect(() =>
      api.reorderManuscriptEntries(id, [...order, { id: hidden.id, sectionId: sectionId(1) }]),
    ).toThrow('Entries must exactly match')
    api.reorderManuscriptEntries(id, order)
    setTrashed(hidden.segment_id, null)
    expect(detail().entries.map(entry => [entry.title, entry.position])).toEqual([
      ['Hidden', 1],
      ['B', 2],
      ['A', 1],
    ])
  })

  it('go past the next one without the trashed one between them', () => {
    const [moved, hidden, next] = [add('Moved'), addSegment('Hidden'), add('Next')]
    setTrashed(hidden.segment_id, 1)
    const order = [next, moved].map(({ id }) => ({ id, sectionId: sectionId(1) }))
    api.reorderManuscriptEntries(id, order, moved.id)
    setTrashed(hidden.segment_id, null)
    expect(titles()).toEqual(['Hidden', 'Next', 'Moved'])
  })

  it('lose segment and role with their type', () => {
    const entry = addSegment('One', { publication_role: 'preface' })
    expect(
      api.updateManuscriptEntry(entry.id, { entry_type: 'empty_page_separator', segment_id: null }),
    ).toMatchObject({ publication_role: null, empty_space_variant: 'quarter_2' })
  })

  it.each<[string, () => unknown]>([
    ['Segment entry must have a segment_id', () => add('', { entry_type: 'segment' })],
    [
      'Only segment entries can set segment_id',
      () => api.updateManuscriptEntry(addSegment('').id, { entry_type: 'title' }),
    ],
    [
      'must belong to the same project',
      () => addSegment('', { segment_id: insertSegment(insertProject().id).id }),
    ],
    [
      'already has a footer entry',
      () => [
        add('', { entry_type: 'footer' }),
        api.updateManuscriptEntry(add('').id, { entry_type: 'footer' }),
      ],
    ],
    ['Section does not belong to manuscript', () => add('', { section_id: 999 })],
    [
      'Neighbour entry is not in this section',
      () =>
        add('', { section_id: sectionId(0), placement: { entryId: add('').id, side: 'after' } }),
    ],
  ])('are refused: %s', (message, act) => expect(act).toThrow(message))
})

it('makes one table of contents, and says so when its segment is in the trash', () => {
  const { entry, segment } = api.createTableOfContents(id)
  expect(api.createTableOfContents(id).entry.id).toBe(entry.id)
  expect(detail().entries).toMatchObject([
    { sectionKind: 'front_matter', publicationRole: 'toc', segmentName: 'Table of Contents' },
  ])
  setTrashed(segment.id, 1)
  expect(() => api.createTableOfContents(id)).toThrow('missing its segment')
})

it('lists the titles also where the contents page of a deleted manuscript is added', () => {
  const first = api.createManuscript(projectId, 'First')
  const { segment } = api.createTableOfContents(first.id)
  api.deleteManuscript(first.id)
  addSegment('Contents', { segment_id: segment.id, section_id: sectionId(0) })
  addSegment('One')
  expect(detail().entries.map(({ publicationRole }) => publicationRole)).toEqual(['toc', null])
})

it('places a cover of the same project within bounds', () => {
  const imageId = insertImage(projectId).id
  expect(api.setManuscriptCover(id, { imageId, zoom: 2 })).toMatchObject({ focalX: 0.5, zoom: 2 })
  expect(api.updateManuscriptCoverPlacement(id, { focalX: 0 })).toMatchObject({
    focalX: 0,
    zoom: 2,
  })
  expect(() => api.updateManuscriptCoverPlacement(id, { zoom: 4.5 })).toThrow('Invalid zoom')
  expect(() => api.updateManuscriptCoverPlacement(id, {})).toThrow('requires a value')
  expect(() => api.setManuscriptCover(id, { imageId: insertImage(insertProject().id).id })).toThrow(
    'same project',
  )
  api.clearManuscriptCover(id)
  expect(() => api.updateManuscriptCoverPlacement(id, { zoom: 1 })).toThrow('not configured')
})

/*
 * Tests attributes through the handlers that the routes export, on a new project with two concepts
 * for each test. The first group covers types, order and import, the second dates that count from
 * other dates, the third dates shared by several attributes. Small helpers add attributes and read
 * them back, and the expected dates mostly start from one day, `DAY`. Only states that the
 * handlers refuse or don't offer are written straight to the database.
 */
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { getDb } from '@main/db/database'
import { insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { attributeIpcHandlers as api } from '@main/routes/attribute'
import { conceptIpcHandlers as concepts } from '@main/routes/concept'
import { PREFILLED_VALUE } from '@shared/concepts/attribute-types'
import { monthsTable } from '@shared/db/schemas/calendar'
import { linkedDatesTable } from '@shared/db/schemas/concept'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import { beforeEach, describe, expect, it } from 'vitest'

workspacePerTest()

let project: number
let mara: number
let ilse: number
// Both concepts begin without attributes, which the exact lists and positions below rely on.
beforeEach(() => {
  project = insertProject().id
  mara = concepts.createConcept(project, null, 'Mara').id
  ilse = concepts.createConcept(project, null, 'Ilse').id
})

type Data = NonNullable<Parameters<typeof api.addAttribute>[4]>
const add = (owner: number, key: string, value = '', data: Data = {}) =>
  api.addAttribute('concept', owner, key, value, data).id
const addDate = (owner: number, key: string, data: Data) =>
  add(owner, key, '', { attribute_type: 'date', ...data })
/**
 * Gives only the data of a relative date, counted forward from the start of the source. Tests
 * spread it to replace the endpoint.
 */
const countFrom = (source: number, relative_duration: Data['relative_duration']): Data => ({
  relative_source_attribute_id: source,
  relative_source_endpoint: 'start',
  relative_direction: 'after',
  relative_duration,
})
const list = (owner: number) => api.getAttributes('concept', owner)
/**
 * Reads the dates as the handler resolves them, so a relative date shows its computed day.
 */
const starts = (owner: number) => list(owner).map(a => [a.start_year, a.start_month, a.start_day])
const sharedDates = () => getDb().select().from(linkedDatesTable).all()
/**
 * Projects without months of their own have twelve months of 30 days here, so 30 days after this
 * day is the first of month 4.
 */
const DAY = { start_year: 1204, start_month: 3, start_day: 1 }

describe('values and groups', () => {
  // The messages are matched as parts of the error text. Month 13 and day 31 fail because of the
  // calendar, month 0 and the year 2 ** 53 in any calendar.
  it.each<[string, Data, string]>([
    ['1e3', { attribute_type: 'number' }, 'must be a finite decimal'],
    ['', { start_year: 1 }, 'calendar fields require a date attribute'],
    ['', { attribute_type: 'date', start_year: 2 ** 53 }, 'invalid start year'],
    ['', { attribute_type: 'date', start_year: 1, start_month: 0 }, 'invalid start month'],
    ['', { attribute_type: 'date', end_month: 2 }, 'a end year is required'],
    ['', { attribute_type: 'date', start_year: 1, start_day: 2 }, 'a start month is required'],
    ['', { attribute_type: 'date', ...DAY, start_month: 13 }, 'invalid start month'],
    ['', { attribute_type: 'date', ...DAY, start_day: 31 }, 'invalid start day'],
  ])('refuses %j with %j', (value, data, message) => {
    expect(() => add(mara, 'Key', value, data)).toThrow(message)
    // A refused value must not leave a row behind.
    expect(list(mara)).toEqual([])
  })

  it('keeps one type in a group, also through a rename', () => {
    add(mara, 'Age', '12', { attribute_type: 'number' })
    // No type is given, so the value has to take `number` from the group.
    add(mara, 'Age', '-3.5')
    add(mara, 'Eyes', 'grey')
    expect(() => add(mara, 'Age', '', { attribute_type: 'text' })).toThrow('does not match')
    expect(() => api.renameAttributeGroup('concept', mara, 'Age', 'Eyes')).toThrow('does not match')
    api.renameAttributeGroup('concept', mara, 'Age', 'Years')
    // The two values of the renamed group appear as one key.
    expect(api.getAttributeKeysByProject(project)).toEqual([
      { key: 'Eyes', attribute_type: 'text' },
      { key: 'Years', attribute_type: 'number' },
    ])
  })

  it('lets an entry that was never filled take any kind, in its place', () => {
    // The four entries get the positions 0 to 3.
    for (const key of ['Born', 'Died', 'Eyes', 'Wed']) add(mara, key, PREFILLED_VALUE)
    // Works without confirmation, as there is no written value to lose.
    api.replaceAttributeGroupType('concept', mara, 'Wed', 'date')
    addDate(mara, 'Born', DAY)
    addDate(mara, 'Fell', DAY)
    // The unfilled `Died` at position 1 makes way, but the renamed row keeps its own position 4.
    // That is why `Died` comes last below, while `Born` took over position 0.
    api.renameAttributeGroup('concept', mara, 'Fell', 'Died')
    const types = list(mara).map(({ key, value, attribute_type }) => [key, value, attribute_type])
    expect(types).toEqual([
      ['Born', '', 'date'],
      ['Eyes', PREFILLED_VALUE, 'text'],
      ['Wed', '', 'date'],
      ['Died', '', 'date'],
    ])
  })

  it('keeps values that fit a new type, and asks before it drops others', () => {
    const id = add(mara, 'Height', '3')
    // The same id shows that the row was changed in place and not replaced.
    expect(api.replaceAttributeGroupType('concept', mara, 'Height', 'number')).toMatchObject([
      { id, value: '3', attribute_type: 'number' },
    ])
    add(mara, 'Height', '4')
    const toDate = (replace: boolean) =>
      api.replaceAttributeGroupType('concept', mara, 'Height', 'date', replace)
    expect(() => toDate(false)).toThrow('requires confirmation')
    // Both numbers give way to a single empty date, at the position of the first.
    expect(toDate(true)).toMatchObject([{ value: '', attribute_type: 'date', position: 0 }])
  })

  it('orders across groups, ignoring foreign ids, and writes no column it was not asked for', () => {
    const [a, b, c] = ['a', 'b', 'c'].map(key => add(mara, key, key))
    // The cast gets a foreign column past the type check. If it were written, the attribute would
    // move to the other concept and be missing from the list below.
    api.updateAttribute(a!, { value: 'new', entity_id: ilse } as Data)
    // The list names `c` twice and an attribute of the other concept. Those left out follow in
    // their former order.
    const ordered = api.reorderAttributes('concept', mara, [c!, add(ilse, 'x'), c!])
    expect(ordered.map(({ id, position }) => [id, position])).toEqual([
      [c, 0],
      [a, 1],
      [b, 2],
    ])
    // The second value of `a` goes behind `d`, not beside the first one: new positions count over
    // all groups.
    const last = [add(mara, 'd', 'new'), add(mara, 'a', 'second')]
    expect(list(mara).map(({ id }) => id)).toEqual([c, a, b, ...last])
  })

  it('imports all attributes with absolute dates, or none', () => {
    // The inner call runs first, so `Born` is stored before `Wed`.
    addDate(mara, 'Wed', countFrom(addDate(mara, 'Born', DAY), { years: 20 }))
    const from = { entityType: 'concept', entityId: mara } as const
    const importAll = () => api.importAttributesFromEntity({ ...from, entityId: ilse }, from)
    // `Born` is copied before `Wed` fails on the filled text, so the rollback has to remove that
    // copy again.
    const clash = add(ilse, 'Wed', 'never')
    expect(importAll).toThrow('does not match')
    api.deleteAttribute(clash)
    add(ilse, 'Born', PREFILLED_VALUE)
    add(ilse, 'Age', '12', { attribute_type: 'number' })
    // The source has no value for `Age`, so the 12 of the target must stay alone.
    add(mara, 'Age', PREFILLED_VALUE)
    importAll()
    // `Age` comes first because the unfilled `Born` was trashed and its copy was put at the end.
    // `Wed` is 1204 plus 20 years.
    expect(list(ilse)).toMatchObject([
      { value: '12' },
      DAY,
      { start_year: 1224, relative_source_attribute_id: null },
    ])
  })
})

describe('relative dates', () => {
  it('follow their source along a chain, and freeze when it is deleted', () => {
    const born = addDate(mara, 'Born', DAY)
    // `Born` is two years after the source and `Left` 30 days after that. Moving the source to
    // 1300 therefore gives 1302 for both, one month apart.
    addDate(
      ilse,
      'Left',
      countFrom(addDate(ilse, 'Born', countFrom(born, { years: 2 })), { days: 30 }),
    )
    api.updateAttribute(born, { start_year: 1300 })
    const moved = [
      [1302, 3, 1],
      [1302, 4, 1],
    ]
    expect(starts(ilse)).toEqual(moved)
    expect(() => api.deleteAttribute(born)).toThrow('requires confirmation')
    // The count includes `Left`, which depends on the deleted date only through `Born`.
    expect(api.deleteAttribute(born, true)?.affectedEntities).toHaveLength(2)
    expect(starts(ilse)).toEqual(moved)
    // A second deletion gives null and no error.
    expect(api.deleteAttribute(born)).toBeNull()
  })

  it('refuse cycles, missing ends and days beyond the calendar', () => {
    const born = addDate(mara, 'Born', DAY)
    const wed = addDate(mara, 'Wed', countFrom(born, { years: 20 }))
    // Returns a function, so that `expect` can catch the error. The call that should succeed has
    // to be made explicitly.
    const set = (id: number, data: Data) => () => api.updateAttribute(id, data)
    // A date can't count from itself, nor, in the next case, from one that already counts from it.
    expect(set(born, countFrom(born, { days: 1 }))).toThrow('dependency cycle')
    expect(set(born, countFrom(wed, { days: 1 }))).toThrow('dependency cycle')
    expect(set(wed, countFrom(born, { days: 0 }))).toThrow('invalid relative date expression')
    expect(set(wed, countFrom(born, { years: 2 ** 52 }))).toThrow('out of range')
    const fromEnd = { ...countFrom(born, { days: 1 }), relative_source_endpoint: 'end' } as const
    expect(set(wed, fromEnd)).toThrow('endpoint is not set')
    // The days make exactly 2,777,778 years of 360 days, so month and day stay as they were.
    set(wed, countFrom(born, { days: 1_000_000_080 }))()
    expect(starts(mara)[1]).toEqual([1204 + 1_000_000_080 / 360, 3, 1])
  })

  it('count from the day itself once the range they follow has lost its end', () => {
    // The range ends on day 9, so two days later is day 11. Without an end the count begins at day
    // 1 and gives day 3.
    const siege = addDate(mara, 'Siege', { ...DAY, end_year: 1204, end_month: 3, end_day: 9 })
    const fromEnd = { ...countFrom(siege, { days: 2 }), relative_source_endpoint: 'end' } as const
    addDate(ilse, 'Peace', fromEnd)
    expect(starts(ilse)).toEqual([[1204, 3, 11]])
    api.updateAttribute(siege, { end_year: null, end_month: null, end_day: null })
    expect(starts(ilse)).toEqual([[1204, 3, 3]])
  })

  it('step over the number of a deleted month', () => {
    // Month 3 is missing, so the highest number exceeds the count of months. One month after month
    // 2 has to be month 4, and the day stays empty as in the source.
    const months = [1, 2, 4].map(number => ({ number, position: number, name: `M${number}` }))
    getDb()
      .insert(monthsTable)
      .values(months.map(month => ({ ...month, project_id: project, days_in_month: 10 })))
      .run()
    addDate(mara, 'Last', { start_year: 1, start_month: 4 })
    const born = addDate(ilse, 'Born', { start_year: 1, start_month: 2 })
    addDate(ilse, 'Named', countFrom(born, { months: 1 }))
    expect(starts(ilse)[1]).toEqual([1, 4, null])
  })

  it('keep their day while the concept they count from is in the trash, and can be changed', () => {
    const born = addDate(mara, 'Born', DAY)
    const wed = addDate(mara, 'Wed', countFrom(born, { years: 20 }))
    const child = addDate(ilse, 'Born', countFrom(wed, { years: 1 }))
    const anchors = () => api.getRelativeDateCandidates(child).map(({ id }) => id)
    expect(anchors()).toEqual([child, born, wed])
    // Puts the source `wed` and its own source `born` in the trash. The date still resolves to
    // 1204 + 20 + 1.
    concepts.deleteConcept(mara)
    expect(starts(ilse)).toEqual([[1225, 3, 1]])
    expect(api.getProjectConceptDates(project)).toMatchObject([{ date: { start_year: 1225 } }])
    // The current source stays on offer although its concept is in the trash, while `born`
    // disappears. Without that, the update below could not keep its source.
    expect(anchors()).toEqual([child, wed])
    api.updateAttribute(child, countFrom(wed, { years: 2 }))
    restoreDeletedItem({ entityType: 'concept', id: mara })
    expect(starts(ilse)).toEqual([[1226, 3, 1]])
  })

  it('read as empty while they count from each other', () => {
    const born = addDate(mara, 'Born', DAY)
    const wed = addDate(mara, 'Wed', countFrom(born, { years: 20 }))
    addDate(ilse, 'Born', countFrom(wed, { years: 1 }))
    // Written straight to the table, since the handler refuses a cycle. The date of the other
    // concept is outside the loop but counts from it, so it is empty too.
    const loop = { source_endpoint: 'start', direction: 'after', days: 1 } as const
    getDb()
      .insert(relativeDateAttributesTable)
      .values({ attribute_id: born, source_attribute_id: wed, ...loop })
      .run()
    expect(starts(ilse)).toEqual([[null, null, null]])
  })

  it('keep their day when the concept they count from is deleted for good', async () => {
    const wed = addDate(mara, 'Wed', countFrom(addDate(mara, 'Born', DAY), { years: 20 }))
    addDate(ilse, 'Born', countFrom(wed, { years: 1 }))
    // The dependent is in the trash as well, and still has to be frozen when its source is deleted
    // for good.
    for (const id of [mara, ilse]) concepts.deleteConcept(id)
    await permanentlyDeleteItem({ entityType: 'concept', id: mara })
    expect(list(mara)).toEqual([])
    expect(list(ilse)).toMatchObject([{ start_year: 1225, relative_source_attribute_id: null }])
  })

  it('become absolute at their resolved start', () => {
    const wed = addDate(mara, 'Wed', countFrom(addDate(ilse, 'Born', DAY), { weeks: 1 }))
    // The year 5 is ignored: ending the relation stores the resolved start, one week after day 1.
    api.updateAttribute(wed, { relative_source_attribute_id: null, start_year: 5 })
    expect(list(mara)).toMatchObject([{ ...DAY, start_day: 8, relative_duration: null }])
  })
})

describe('shared dates', () => {
  it('are offered for equal dates, change for all members and make one event', () => {
    const [a, b] = [addDate(mara, 'Born', DAY), addDate(ilse, 'Born', DAY)]
    // Year and month agree with the others, but a missing day is no match.
    const month = addDate(ilse, 'Named', { ...DAY, start_day: null })
    expect(() => api.createSharedDateFromAttributes([a, month])).toThrow('matching dates')
    const shared = api.createSharedDateFromAttributes([a, b])
    const scene = insertSegment(project).id
    const c = api.addAttribute('segment', scene, 'When', '', { attribute_type: 'date', ...DAY }).id
    expect(api.getLinkedDateCandidates(c).candidates).toMatchObject([{ linkedDateId: shared.id }])
    // One unfit attribute refuses the whole call. The count of 2 in the next step shows that `c`
    // was not linked either.
    expect(() => api.linkAttributeToSharedDate([c, month], shared.id)).toThrow('matching dates')
    expect(api.getLinkedDateUsage(project, shared.id).referenceCount).toBe(2)
    api.linkAttributeToSharedDate(c, shared.id)
    // Changes the day through one member. All three then appear as one event, with two concepts
    // and a segment.
    api.updateAttribute(b, { start_day: 9 })
    expect(api.getLinkedDateCandidates(a).linkedMembers).toHaveLength(2)
    expect(api.getProjectConceptDates(project)[1]).toMatchObject({
      date: { start_day: 9 },
      concepts: [{ name: 'Mara' }, { name: 'Ilse' }],
      segments: [{ id: scene }],
    })
  })

  it('go with their last member, also when that one becomes relative', () => {
    const [a, b] = [addDate(mara, 'Born', DAY), addDate(ilse, 'Born', DAY)]
    api.createSharedDateFromAttributes([a, b])
    // The attribute leaves with the day it had, and the shared date remains as long as `b` uses
    // it.
    api.unlinkAttributeFromSharedDate(a)
    expect(list(mara)).toMatchObject([{ ...DAY, linked_date_id: null }])
    expect(sharedDates()).toHaveLength(1)
    // Counting from another date ends the link of the last member, so the shared date has to go.
    api.updateAttribute(b, countFrom(a, { days: 1 }))
    expect(sharedDates()).toEqual([])
  })

  it('leave their members empty and their dependents frozen when deleted', () => {
    const [a, b] = [addDate(mara, 'Born', DAY), addDate(ilse, 'Born', DAY)]
    const shared = api.createSharedDateFromAttributes([a, b])
    // Counts from a member and not from the shared date itself. Day 1 plus 2 has to be stored as
    // day 3 before the members lose their date.
    addDate(ilse, 'Named', countFrom(a, { days: 2 }))
    api.deleteSharedDate(project, shared.id)
    expect(starts(ilse)).toEqual([
      [null, null, null],
      [1204, 3, 3],
    ])
  })
})

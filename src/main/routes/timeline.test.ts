/*
 * Tests the timeline requests against a real database: eras, calendar elements and presets. The
 * helpers store dates and feast days straight away and return functions that read them again
 * later, so a test can change the calendar and then see where its days ended up. Much of the file
 * guards one rule: when months or eras go, the days and dates that used them are moved or
 * unlinked, but not lost.
 */
import { removing, undoRemoval } from '@main/api/removal/removal'
import { calendarFor } from '@main/api/timeline/project-calendar'
import { getDb } from '@main/db/database'
import { insertConcept, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { daysInMonth } from '@shared/calendar/months'
import { attributesTable } from '@shared/db/schemas/concept'
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, it } from 'vitest'
import { timelineIpcHandlers as api } from './timeline'

// Has to stand before the hook below, which inserts a project into the workspace of the test.
workspacePerTest()
let projectId: number
beforeEach(() => {
  projectId = insertProject().id
  // The array outlives a test, so it is emptied in place. Otherwise `allDays` would pair a feast
  // with a birth from an earlier test.
  births.length = 0
})

const addMonth = (name: string, daysInMonth?: number) =>
  api.createMonth({ projectId, name, daysInMonth })

/**
 * Stores a date that is itself in the trash and names the era at both ends. The returned reader
 * takes the first attribute it finds, so a test may store only one.
 */
function dateInEra(eraId: number) {
  const entity_id = insertConcept(projectId).id
  const date = { start_year: 7, start_era_id: eraId, end_era_id: eraId, deleted_at: new Date() }
  getDb()
    .insert(attributesTable)
    .values({ entity_type: 'concept', entity_id, key: 'Born', value: '', ...date })
    .run()
  return () => getDb().select().from(attributesTable).get()
}

/** A birth on this day, of somebody in the trash. */
function dateIn(projectId: number, start_month: number, start_day: number, end = {}) {
  // Here the concept is in the trash and the date is not, the reverse of `dateInEra`.
  const entity_id = insertConcept(projectId, { deleted_at: new Date() }).id
  // `end` comes last, so a caller can add an end date to the start.
  const date = { attribute_type: 'date', start_year: 7, start_month, start_day, ...end } as const
  const { id } = getDb()
    .insert(attributesTable)
    .values({ entity_type: 'concept', entity_id, key: 'Born', value: '', ...date })
    .returning()
    .get()
  return () => getDb().select().from(attributesTable).where(eq(attributesTable.id, id)).get()
}

/**
 * Readers in the order of adding, which `allDays` matches by index with the feasts.
 */
const births: ReturnType<typeof dateIn>[] = []

/** A feast and a birth. */
function addDays(month: number, number: number, day: number) {
  // A feast refers to its month by id, a birth by the month's number. The pair shows that both
  // kinds of reference are moved alike.
  api.createDay({ projectId, name: 'Feast', number: 1, month, day })
  births.push(dateIn(projectId, number, day))
}

/** Each feast as it stands in the calendar, with the birth of its day. */
function allDays() {
  const months = api.getMonthsByProject(projectId)
  const feasts = api.getDaysByProject(projectId)
  return feasts.map(({ month, day }, index) => {
    const birth = births[index]!()!
    const name = months.find(({ id }) => id === month)?.name
    const nameOfBirth = months.find(({ number }) => number === birth.start_month)?.name
    // Fails unless feast and birth stand on the same day of the same month. When neither finds its
    // month, both names are undefined and still agree, which gives texts such as 'undefined 31'.
    expect([nameOfBirth, birth.start_day]).toEqual([name, day])
    return `${name} ${day}`
  })
}

/**
 * `monthIndex` counts from zero, so 1 means 'Month 2' and 2 points past the end and is ignored.
 * The era runs forward from -1600, which `createEra` would refuse. The null `epochWeekday` shows
 * that a preset without a value keeps the stored one.
 */
const preset = () => ({
  projectId,
  settings: { hoursPerDay: 10, epochWeekday: null },
  months: [1, 2].map(number => ({ name: `Month ${number}`, number })),
  monthLeapDays: [{ monthIndex: 1 }, { monthIndex: 2 }],
  weekdays: [{ name: 'Only', number: 1 }],
  eras: [{ name: 'Odd', startsAtYear: -1600 }],
  moons: [],
  seasons: [],
  intercalaryDays: [],
})

describe('eras', () => {
  it('puts a new era just beyond those of its direction', () => {
    api.createEra({ projectId, name: 'Iron', startDateYear: 500 })
    // Created one after another: the forward era follows 500 with 501, the first backward one
    // starts at -1, and the next goes one further back to -2.
    const years = [false, true, true].map(
      isBackward => api.createEra({ projectId, name: 'New', isBackward }).starts_at_year,
    )
    expect(years).toEqual([501, -1, -2])
    expect(api.calculateEarliestLatestDates(projectId)).toEqual({
      earliestYear: -2,
      latestYear: 501,
    })
  })

  // Each row is tried in a calendar that ends in year 100 and has a backward era at -10. The
  // number 1 is not a boolean, so `flag` drops it and the era counts as forward; that is why its
  // end year of -3 is refused. The last message gives the year -10 without its sign.
  it.each([
    [{ startsAtYear: 0 }, 'Start year cannot be year 0.'],
    [{ isBackward: true, startDateYear: 5 }, 'Start year for backward eras must be -1 or earlier.'],
    [{ isBackward: 1 as never, endYear: -3 }, 'End year for forward eras must be 1 or later.'],
    [{ startsAtYear: 101 }, 'Start year cannot be later than the configured latest year 100.'],
    [{ isBackward: true, startsAtYear: -10 }, 'Another backward era already starts in year 10.'],
  ])('refuses %j', (fields, message) => {
    api.createTimeSystemSettings({ projectId, latestDateYear: 100 })
    api.createEra({ projectId, name: 'Old', isBackward: true, startsAtYear: -10 })
    expect(() => api.createEra({ projectId, name: 'New', ...fields })).toThrow(message)
  })

  it('checks an update on the merged values and stores nothing when it fails', () => {
    const { id } = api.createEra({ projectId, name: 'Iron', startsAtYear: 5, color: '#111111' })
    // A color of nothing but spaces is stored as null.
    expect(api.updateEra({ id, startDateYear: 5, color: ' ' })).toMatchObject({
      name: 'Iron',
      color: null,
    })
    // The change holds no year, but merged with the stored start of 5 it would make a backward era
    // with a positive start. The new name must not be stored either.
    expect(() => api.updateEra({ id, name: 'Rust', isBackward: true })).toThrow('-1 or earlier')
    expect(api.getErasByProject(projectId)).toMatchObject([{ name: 'Iron', is_backward: 0 }])
    expect(() => api.updateEra({ id: 99 })).toThrow('Era 99 not found.')
  })

  it('changes the other fields of an era whose stored years break the rules', () => {
    // The quickest way to an era that breaks the rules, since presets store a forward start of
    // -1600.
    api.applyCalendarPreset(preset())
    const { id } = api.getErasByProject(projectId)[0]!
    expect(api.updateEra({ id, name: 'Old', endYear: 5 })).toMatchObject({
      name: 'Old',
      end_year: 5,
    })
    // A new start year is checked, even though it is nearer to the allowed range than the old one.
    expect(() => api.updateEra({ id, startsAtYear: -1500 })).toThrow('must be 1 or later')
    // A start of -1600 suits a backward era, so the error concerns the end year 5 stored two steps
    // earlier.
    expect(() => api.updateEra({ id, isBackward: true })).toThrow('End year for backward eras')
  })

  it('takes a deleted era off its dates, also in the trash', () => {
    const { id } = api.createEra({ projectId, name: 'Iron' })
    const date = dateInEra(id)
    api.deleteEra(id)
    expect(date()).toMatchObject({ start_year: 7, start_era_id: null, end_era_id: null })
  })
})

describe('calendar elements', () => {
  it('keeps month numbers through deleting and reordering', () => {
    const [first, second, third] = ['A', 'B', 'C'].map(name => addMonth(name))
    // Has to disappear together with its month, which the last expectation of this test checks.
    api.createMonthLeapDay({ monthId: second!.id })
    api.deleteMonth(second!.id)
    // Numbers are not used again: with 2 deleted and 3 still there, the new month gets 4. Its 5000
    // days are cut to 1000.
    const fourth = addMonth('D', 5000)
    const foreign = api.createMonth({ projectId: insertProject().id, name: 'X' })
    // The month of another project is skipped. The others come back in the order asked for and
    // keep their numbers 3, 4 and 1.
    const order = api.reorderMonths(projectId, [third!.id, foreign.id, fourth.id, first!.id])
    expect(order.map(month => month.number)).toEqual([3, 4, 1])
    expect(fourth.days_in_month).toBe(1000)
    expect(api.getMonthsByProject(foreign.project_id)).toEqual([foreign])
    expect(api.getMonthLeapDaysByProject(projectId)).toEqual([])
  })

  it('moves the days of a deleted month to the next one, or to the last, and back with undo', () => {
    const [thaw, frost, dark] = [addMonth('Thaw', 30), addMonth('Frost', 30), addMonth('Dark', 5)]
    // Has the same month number in another project, so it shows whether the move stays within one
    // project.
    const foreign = dateIn(insertProject().id, frost.number, 4)
    for (const { id, number } of [thaw, frost, dark]) addDays(id, number, 4)
    // Day 30 does not exist in Dark, which has 5 days, so this one has to be cut when it moves
    // there.
    addDays(frost.id, frost.number, 30)
    api.createIntercalaryDay({ projectId, name: 'Eve', positionAfterMonth: frost.number })
    const end = { end_year: 7, end_month: dark.number, end_day: 3 }
    const war = dateIn(projectId, frost.number, 20, end)
    const remove = ({ id }: { readonly id: number }) => removing(() => api.deleteMonth(id)).offer!
    const before = allDays()
    const { undoId } = remove(frost)
    // Frost's days go to Dark: 4 stays 4, and 30 becomes 5, the last day Dark has.
    expect(allDays()).toEqual(['Thaw 4', 'Dark 4', 'Dark 4', 'Dark 5'])
    // Cut to Dark's length, the start on day 20 would become 5, later than the end on day 3. It
    // stops at 3, so the date does not end before it starts.
    expect(war()).toMatchObject({ ...end, start_month: dark.number, start_day: 3 })
    // An intercalary day stands between months, so it goes back to Thaw, the month before the gap,
    // and not on to Dark.
    expect(api.getIntercalaryDaysByProject(projectId)[0]?.position_after_month).toBe(thaw.number)
    undoRemoval(undoId)
    expect(allDays()).toEqual(before)
    remove(dark)
    // No month follows Dark, so its day 4 goes back to Frost, now the last one.
    expect(allDays()).toEqual(['Thaw 4', 'Frost 4', 'Frost 4', 'Frost 30'])
    expect(foreign()).toMatchObject({ start_month: frost.number, start_day: 4 })
  })

  it('keeps the days of an emptied calendar in their months, until it has new ones', () => {
    const months = ['Old', 'Thaw', 'Frost', 'Dark'].map(name => addMonth(name, 31))
    // Makes numbers differ from places: Thaw keeps number 2 but is now the first month. The days
    // have to follow the place.
    api.deleteMonth(months[0]!.id)
    for (const { id, number } of months.slice(1)) addDays(id, number, 31)
    api.clearCalendarData(projectId)
    addMonth('Seed', 30)
    // Seed takes over the first place with its day 31, uncut although Seed has 30 days. The other
    // two places have no month yet.
    expect(allDays()).toEqual(['Seed 31', 'undefined 31', 'undefined 31'])
    api.applyCalendarPreset({ ...preset(), clearExisting: true })
    // Clearing and filling a second time must not push the days any further.
    api.clearCalendarData(projectId)
    api.applyCalendarPreset({ ...preset(), clearExisting: true })
    // The calendar has two months for three places, so the third day joins the second in the last
    // month.
    expect(allDays()).toEqual(['Month 1 31', 'Month 2 31', 'Month 2 31'])
  })

  it('lengthens a month by each leap day, also one that a preset gave a leap length', () => {
    const { id: monthId } = api.createMonth({
      projectId,
      name: 'February',
      daysInMonth: 28,
      daysInLeapMonth: 29,
    })
    // Neither leap day has rules, so both get the default ones. In 2024 each adds a day to 28,
    // giving 30; the leap length of 29 is not counted on top.
    for (const position of [0, 24]) api.createMonthLeapDay({ monthId, position })
    const calendar = calendarFor(projectId)
    expect([2023, 2024].map(year => daysInMonth(year, calendar.months[0]!, calendar))).toEqual([
      28, 30,
    ])
  })

  it('clears an abbreviation on a rename only', () => {
    const { id } = addMonth('Thaw')
    // The first change is trimmed to 'Th', the second repeats the name and keeps it, and the third
    // brings a new name without an abbreviation, which clears the old one.
    const changes = [{ abbreviation: ' Th ' }, { name: 'Thaw' }, { name: 'Melt' }]
    expect(changes.map(change => api.updateMonth({ id, ...change })?.abbreviation)).toEqual([
      'Th',
      'Th',
      null,
    ])
    // An unknown month gives undefined, whereas `updateEra` throws.
    expect(api.updateMonth({ id: 99, name: 'None' })).toBeUndefined()
  })

  it('keeps the length of the week and its numbers in step with the weekdays', () => {
    api.createTimeSystemSettings({ projectId })
    // Number 2 is taken when the third day asks for it, so that day gets 3. Deleting one of the
    // three then leaves a week of 2 days.
    const days = [1, 2, 2].map(number => api.createWeekday({ projectId, name: 'Day', number }))
    expect(days.map(day => day.number)).toEqual([1, 2, 3])
    api.deleteWeekday(days[0]!.id)
    expect(api.getTimeSystemSettings(projectId)?.days_per_week).toBe(2)
  })

  it('fills in defaults', () => {
    expect(api.createMoon({ projectId, name: 'Pale', cycleLengthDays: 9.5 })).toMatchObject({
      is_visible: 1,
      phase_offset: 0,
      position: 1,
    })
    const leapDay = api.createMonthLeapDay({ monthId: addMonth('A').id })
    // `rules` is an array, so matching its length checks for three default rules without naming
    // them.
    expect(leapDay).toMatchObject({ name: 'Leap Day', position: 0, rules: { length: 3 } })
    // Numbers run separately for each month: 1 and 2 after month 6, then 1 again after month 2.
    // The day without a month gets 3, one above the highest so far.
    const sequences = [6, 6, 2, null].map(
      positionAfterMonth =>
        api.createIntercalaryDay({ projectId, name: 'Feast', positionAfterMonth })
          .position_in_sequence,
    )
    expect(sequences).toEqual([1, 2, 1, 3])
  })

  it('derives the metrics from settings and months', () => {
    expect(api.calculateTimeSystemMetrics(projectId)).toBeNull()
    // An update does not create missing settings; it returns null.
    expect(api.updateTimeSystemSettings({ projectId, hoursPerDay: 5 })).toBeNull()
    api.createTimeSystemSettings({ projectId, hoursPerDay: 31 })
    for (const days of [32, 28, undefined]) addMonth('A', days)
    // A year of 90 days is 32 + 28 + 30, so the month without a length adds 30, and the average is
    // 30 too. A week is 31 × 7 = 217 hours. `monthsPerYear` stays 12 although three months exist.
    expect(api.calculateTimeSystemMetrics(projectId)).toMatchObject({
      daysPerMonth: 30,
      daysPerYear: 90,
      monthsPerYear: 12,
      hoursPerWeek: 217,
    })
  })
})

describe('presets', () => {
  it('replaces the calendar but keeps custom days, dates and unlisted settings', () => {
    // The preset sets `epochWeekday` to null and does not mention `erasContinueYears`; both stored
    // values have to survive.
    api.createTimeSystemSettings({ projectId, epochWeekday: 3, erasContinueYears: true })
    const old = ['Thaw', 'Frost', 'Deep Frost'].map(name => addMonth(name))
    for (const [index, { id }] of old.entries()) {
      api.createDay({ projectId, name: `Feast of ${index}`, number: 1, month: id, day: 3 })
    }
    // The era goes with the old calendar, so the date loses its link but keeps year 7.
    const date = dateInEra(api.createEra({ projectId, name: 'Iron' }).id)
    api.applyCalendarPreset({ ...preset(), clearExisting: true })
    const months = api.getMonthsByProject(projectId)
    expect(months.map(month => month.name)).toEqual(['Month 1', 'Month 2'])
    expect(api.getMonthLeapDaysByProject(projectId)).toMatchObject([{ month_id: months[1]!.id }])
    expect(api.getTimeSystemSettings(projectId)).toMatchObject({
      hours_per_day: 10,
      epoch_weekday: 3,
      eras_continue_years: 1,
    })
    // the new calendar has a month less
    expect(api.getDaysByProject(projectId).map(({ month, day }) => [month, day])).toEqual([
      [months[0]?.id, 3],
      [months[1]?.id, 3],
      [months[1]?.id, 3],
    ])
    expect(date()).toMatchObject({ start_year: 7, start_era_id: null })
  })

  it('leaves the old calendar whole when a step fails', () => {
    const old = addMonth('Old')
    // Two months with number 1 make the preset fail. The old month is still there afterwards and
    // no settings row exists, so nothing of the preset was kept.
    const months = [1, 1].map(number => ({ name: 'Twin', number }))
    expect(() => api.applyCalendarPreset({ ...preset(), months, clearExisting: true })).toThrow()
    expect(api.getMonthsByProject(projectId)).toEqual([old])
    expect(api.getTimeSystemSettings(projectId)).toBeNull()
  })
})

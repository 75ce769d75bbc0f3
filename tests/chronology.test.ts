/*
 * Drives the running program through its window and checks that the chronology and the calendar
 * editor agree with what gets stored. A test starts a program of its own, makes a sample project
 * with the concept Mara, then works by mouse and keyboard while reading the database back through
 * window.api. Calendar, dates and wheels build on one another: a calendar must be stored before a
 * date in it is picked, and a date must exist before another can count from it. Data written
 * straight through window.api to a page already open is followed by a fresh load before the page
 * is used. Pointer helpers work with measured coordinates, so waits for a drawn frame stand
 * between the moves that change the layout.
 */
import type { Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { drawn } from './lib/drawn'
import { PATIENTLY } from './lib/open-book'
import { loadAnew, makeSampleProject, openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/**
 * Matches the whole accessible name, case included, so that asking for "Add Date" cannot also find
 * a button whose longer name contains it.
 */
const button = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true })
/**
 * A marker's name goes on with its date after the label. Matching the beginning finds the same
 * marker before and after its date is changed. The label goes into the pattern as it stands, so it
 * must hold no characters that mean something in a regular expression.
 */
const marker = (page: Page, label: string) =>
  page.getByRole('button', { name: new RegExp(`^Mara - ${label}, `) })

/**
 * Mara is created before the chronology tab is asked for, so that she can be chosen in the date
 * dialog. The project's id is returned because the tests query the database with it.
 */
async function openChronology() {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { uuid, projectId } = await makeSampleProject(page)
  await page.evaluate(async id => {
    await window.api.createConcept(id, null, 'Mara')
  }, projectId)
  await openTabs(page, uuid, ['/chronology'])
  return { page, projectId }
}

/** Three months of 30 days; the second has a leap day every third year, and a special day follows it. */
async function designCalendar(page: Page) {
  await button(page, 'Calendar system').click()
  const editor = page.getByTestId('time-system-editor')
  const open = (section: string) => page.getByTestId(`time-system-section-${section}`).click()
  // Brings the list up to a total of count rows rather than adding that many: it begins at the
  // number already there, and does nothing if there are enough. Waiting for the new row before the
  // next press keeps the index in step with the list.
  const add = async (name: string, rows: Locator, count: number) => {
    for (let index = await rows.count(); index < count; index++) {
      await button(editor, name).click()
      await rows.nth(index).waitFor()
    }
  }

  await open('time')
  await editor.getByRole('spinbutton', { name: 'Hours per day' }).clear()
  // These keys go to whatever has the focus, which clear() has just left in the emptied field.
  await page.keyboard.type('31')

  await open('months')
  const monthNames = editor.getByRole('textbox', { name: 'Month', exact: true })
  await add('Add month', monthNames, 2)
  // The name is typed without addressing a field, so the new month's box must have the focus
  // first. This also checks that adding a month puts the writer there.
  await monthNames.nth(1).and(page.locator(':focus')).waitFor()
  await page.keyboard.type('Thaw')
  await add('Add month', monthNames, 3)
  await button(editor, 'Actions for Thaw').click()
  await page.getByRole('menuitem', { name: 'Add leap day' }).click()
  await button(editor, 'Actions for Leap Day').click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  const rules = page.getByRole('dialog', { name: 'Edit Leap Day' })
  // The rule becomes every 3 years. Year 9, used for the dates later on, divides by 3, so Thaw
  // then has its leap day as day 31.
  await rules.getByRole('spinbutton').first().fill('3')
  await button(rules, 'Save').click()
  await editor.getByText(/^Every 3 years, but not/).waitFor()

  await open('week')
  // Six weekdays are made and one is deleted, which leaves the five that the stored settings are
  // checked for. The week arithmetic further down rests on that five.
  await add('Add weekday', editor.getByRole('textbox', { name: 'Weekday name' }), 6)
  await button(editor, 'Actions for Day 6').press('Enter')
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter')
  // The row that had the focus is gone after the deletion. The focus has to pass to the row before
  // it, or someone working by keyboard would lose their place.
  await button(editor, 'Actions for Day 5').and(page.locator(':focus')).waitFor()

  await open('days')
  await button(editor, 'Add special day').click()
  await editor.getByRole('combobox', { name: 'Position' }).click()
  // Thaw is the second month, so this choice is stored as position_after_month 2.
  await page.getByRole('option', { name: 'After Thaw' }).click()

  await open('moons')
  await button(editor, 'Add Moon').click()
  await editor.getByRole('gridcell', { name: 'Day 16, New Moon: Full Moon' }).waitFor()
  // The selector passes over a group that lies three levels below an inert element, so that the
  // field filled is one that can be used. A cycle of a millionth of a day fits a million times
  // into one day, so drawing that grew with the number of cycles would stall the page here.
  await editor
    .locator(':not([inert]) > * > * > [role="group"] [aria-label="Cycle length"]')
    .fill('0.000001')

  await open('eras')
  await button(editor, 'Add Forward Era').click()
  // Tab has to start from the name box to reach the next field, where AT is typed. Those letters
  // come back at the end of the dates in this test.
  await editor.getByRole('textbox', { name: 'Era name' }).and(page.locator(':focus')).waitFor()
  await page.keyboard.press('Tab')
  await page.keyboard.type('AT')
  // Looked at while the editor is still open with all its sections filled in, and limited to the
  // dialog.
  expect(await findSeriousFaults(page, '[role="dialog"]')).toEqual([])
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await editor.waitFor({ state: 'detached' })
}

/**
 * Fills in the label and the concept and stops with the date picker open. The caller goes on to
 * choose a day and must press "Add Date" on the dialog returned here.
 */
async function beginDate(page: Page, label: string) {
  const dialog = page.getByRole('dialog', { name: 'Add Timeline Date' })
  await dialog.getByRole('textbox', { name: 'Attribute name' }).fill(label)
  await dialog.getByRole('combobox').click()
  await page.getByRole('option', { name: 'Mara' }).click()
  await dialog.getByTestId('chronology-new-date-picker').click()
  return dialog
}

/** In the open date picker. */
async function pickDay(page: Page, year: number, month: string, day: number) {
  await page.getByTitle('Choose month and year').click()
  await page.getByRole('textbox', { name: 'Jump to year' }).fill(String(year))
  const months = page.getByRole('listbox', { name: 'Month' })
  // Letters typed into the list move it to the month that begins with them, and Enter then takes
  // that month.
  await months.pressSequentially(month)
  await months.press('Enter')
  // Cells that belong to the neighbouring months are passed over, since they repeat day numbers.
  // The comma closes the number: without it, a search for day 1 would also match days 10 to 19 and
  // 31.
  await page.locator(`.day-cell:not([data-outside])[aria-label^="Day ${day},"]`).click()
  await button(page, 'No end').click()
}

test('a birth on the leap day of an invented calendar moves the date that counts from it', async () => {
  const { page, projectId } = await openChronology()
  await designCalendar(page)
  const stored = () =>
    page.evaluate(
      async id => [
        await window.api.getTimeSystemSettings(id),
        await window.api.getIntercalaryDaysByProject(id),
        await window.api.getMoonsByProject(id),
      ],
      projectId,
    )
  // Polled, because a save may still be under way once the editor has closed. Fields not named
  // here are ignored, but the lists must have exactly one special day and one moon.
  await expect
    .poll(stored, PATIENTLY)
    .toMatchObject([
      { hours_per_day: 31, days_per_week: 5 },
      [{ position_after_month: 2 }],
      [{ cycle_length_days: 0.000001 }],
    ])

  await button(page, 'Add Date').click()
  const first = await beginDate(page, 'Birth')
  // Day 31 exists in this month because year 9 is a leap year; in year 10 Thaw would end at 30.
  await pickDay(page, 9, 'Thaw', 31)
  await button(first, 'Add Date').click()
  await button(page, 'Mara - Birth, 31st Thaw 9 AT').waitFor()
  await first.waitFor({ state: 'detached' })

  const surface = page.getByTestId('chronology-surface')
  const { height } = (await surface.boundingBox())!
  // Enter on the surface offers a date at the middle of the view. With Birth as the sole date,
  // that middle has to lie in year 9.
  await surface.press('Enter')
  const atTheMiddle = page.getByRole('dialog', { name: 'Add Timeline Date' })
  await atTheMiddle.getByRole('button', { name: /: \d+ \w+ 9 AT$/ }).waitFor()
  await page.keyboard.press('Escape')
  // The next dialog has the same name, so this one must be gone or the search for the next could
  // find it.
  await atTheMiddle.waitFor({ state: 'detached' })
  // Resting the pointer on an empty part of the surface brings up the quick-add button, the second
  // way to begin a date.
  await surface.hover({ position: { x: 200, y: height / 2 } })
  await page.getByTestId('chronology-quick-add').click()
  const second = await beginDate(page, 'Naming')
  await button(page, 'Relative to another date').click()
  await page.getByRole('spinbutton', { name: 'Week duration' }).fill('4')
  await button(page, 'Choose an anchor').click()
  await page.getByRole('menuitem', { name: 'Mara: Birth' }).click()
  await second.getByRole('heading').click()
  await button(second, 'Add Date').click()
  // Four weeks of five days and one day more make 21 days. Counted from 31 Thaw, the last day of
  // its month, that gives day 21 of Month 3. The special day between the two months takes up none
  // of the 21; if it did, the result would be the 20th.
  await button(page, 'Mara - Naming, 21st Month 3 9 AT').click()
  await page.getByText('4 weeks, 1 day after the start of Mara — Birth').waitFor()
  await page.keyboard.press('Escape')

  const dot = marker(page, 'Birth')
  // Cuts out a square of two by two pixels at the centre of the dot and averages each colour
  // channel, which runs from 0 to 255. The dot counts as dark when all of them are below the
  // halfway mark. It is asked again under the pointer, because hovering must not make the dot
  // pale.
  const isDark = async () => {
    const { x, y, width, height } = (await dot.boundingBox())!
    const clip = { x: x + width / 2 - 1, y: y + height / 2 - 1, width: 2, height: 2 }
    const { channels } = await sharp(await page.screenshot({ clip })).stats()
    return channels.every(({ mean }) => mean < 128)
  }
  expect(await isDark()).toBe(true)
  await dot.hover()
  expect(await isDark()).toBe(true)

  // Gives the horizontal places as [Birth, Naming]. The comparison made with them later holds as
  // long as the view keeps its range and scale in between.
  const positions = () =>
    Promise.all(
      ['Birth', 'Naming'].map(async label =>
        Number(await marker(page, label).getAttribute('data-anchor-x')),
      ),
    )
  const before = await positions()
  // The arrow key leads from one marker to the next in time, so the focus must arrive at Naming.
  await marker(page, 'Birth').press('ArrowRight')
  await marker(page, 'Naming').and(page.locator(':focus')).waitFor()
  await marker(page, 'Birth').click()
  await page.getByTestId('timeline-event-preview-edit').click()
  await page.getByRole('button', { name: /: 31 Tha 9 AT$/ }).click()
  await pickDay(page, 9, 'Thaw', 1)
  // Nothing but Birth was edited, yet the date counted from it has to follow at once: day 1 and 21
  // days make day 22, still in Thaw.
  await page.getByRole('button', { name: /: 22 Tha 9 AT$/ }).waitFor()
  await page.locator('[data-tutorial="chronology-nav"]').click()
  await button(page, 'Mara - Birth, 1st Thaw 9 AT').waitFor()
  await button(page, 'Mara - Naming, 22nd Thaw 9 AT').waitFor()
  const after = await positions()
  // Birth goes back from day 31 to day 1, which is 30 days. Naming goes from 21 Month 3 to 22
  // Thaw, which is 21 + 9 = 30 days as well, so both markers must lie further left.
  expect(after[0]).toBeLessThan(before[0]!)
  expect(after[1]).toBeLessThan(before[1]!)

  await marker(page, 'Birth').click()
  await button(page, 'Always show label').click()
  await button(page, 'Show label automatically').waitFor()
  expect(await findSeriousFaults(page)).toEqual([])
  await button(page, 'Date actions for Mara').click()
  await page.getByRole('menuitem', { name: 'Remove date: Birth' }).click()
  await button(page, 'Delete').click()
  // The first "Delete" is answered by a second question because Naming counts from this date. The
  // deletion goes through after the second press.
  await page.getByText('Other dates depend on this one.').waitFor()
  await button(page, 'Delete').click()
  await marker(page, 'Birth').waitFor({ state: 'detached' })
  // Naming outlives the date it counted from and keeps the day it had last worked out.
  await button(page, 'Mara - Naming, 22nd Thaw 9 AT').waitFor()
})

test('a preset comes by the palette; months are dragged, and named by keyboard, and wheels turned by hand', async () => {
  const { page, projectId } = await openChronology()
  await button(page, 'Search').click()
  // The leading > turns the search from contents to commands, so Enter runs the calendar command.
  await page.getByPlaceholder('type > for commands').fill('>calendar system')
  await page.keyboard.press('Enter')
  await button(page, 'Use preset').click()
  await button(page, 'Apply preset').click()
  await page.getByText('Gregorian Calendar is now your calendar.').waitFor()

  await page.getByTestId('time-system-section-months').click()
  // The drag takes January past February and March but not past April. The months keep their
  // numbers and change places, so the first three read 2, 3, 1.
  await dragBy(page, button(page, 'Move January'), 36 * 3)
  const firstMonths = () =>
    page.evaluate(
      async id => (await window.api.getMonthsByProject(id)).slice(0, 3).map(month => month.number),
      projectId,
    )
  await expect.poll(firstMonths, PATIENTLY).toEqual([2, 3, 1])

  // who types a number and scrolls on from there leaves it as it is
  const days = page.getByRole('spinbutton', { name: 'Days' }).first()
  // After the drag the first row is February, hence the 28 expected below. A focused number field
  // can change its value when the wheel turns over it, and that is what must not happen.
  await days.click()
  await page.mouse.wheel(0, 300)
  await drawn(page)
  expect(await days.inputValue()).toBe('28')

  await page.getByTitle('Choose month and year').click()
  const years = page.getByRole('listbox', { name: 'Year' })
  // Pulling the wheel down brings earlier years to its middle, past the beginning of the era,
  // while the month stays February.
  await dragBy(page, years, 32 * 2)
  await button(page, 'February 2 BC').waitFor()
  // just below the middle of a row, where another lies behind it at the back of the drum
  const months = page.getByRole('listbox', { name: 'Month' })
  await months.click({ position: { x: 40, y: 80 + 57 } })
  // The wheel follows the dragged order February, March, January. The press has to land on
  // January, two rows below the chosen month, and not on the row hidden behind it.
  await button(page, 'January 2 BC').waitFor()
  // Home goes to the first month of the calendar as arranged now, which is February rather than
  // January.
  await months.press('Home')
  await button(page, 'February 2 BC').waitFor()
  await page.getByRole('textbox', { name: 'Jump to year' }).fill('10000000')
  await page.keyboard.press('Enter')
  await years.getByRole('option', { name: '10000000', selected: true }).waitFor()
  // The year 10000000 divides by 400, since 400 × 25000 gives it exactly, so it is a leap year and
  // February has a day 29. A year this far off must also be reached without stepping through those
  // before it.
  await page.getByRole('gridcell', { name: /^Day 29, Leap/ }).waitFor()

  await page.getByRole('textbox', { name: 'Month' }).first().fill('Frost')
  // One Tab goes before each text: abbreviation and days of the first month, then name,
  // abbreviation and days of the second. Tab selects what a field holds, so the typing replaces
  // it. A Tab stop added or removed between these fields would shift the texts into the wrong
  // ones.
  for (const next of ['Fr', '30', 'Moon of Long Nights', 'Ln', '31']) {
    await page.keyboard.press('Tab')
    await page.keyboard.type(next)
  }
  const written = () =>
    page.evaluate(async id => {
      const months = await window.api.getMonthsByProject(id)
      return months.slice(0, 2).map(month => [month.name, month.abbreviation, month.days_in_month])
    }, projectId)
  await expect.poll(written, PATIENTLY).toEqual([
    ['Frost', 'Fr', 30],
    ['Moon of Long Nights', 'Ln', 31],
  ])
})

test('the months of a date turn under a resting pointer, and long ones hide nothing; the first date, one day long, is in view', async () => {
  const { page, projectId } = await openChronology()
  await page.setViewportSize({ width: 1440, height: 875 })
  await page.evaluate(async projectId => {
    // Two months of very different length and a week of four days: 40 days need at least 10 rows
    // in the grid and 23 days at least 6, so the picker has good reason to change its height.
    await window.api.createMonth({ projectId, name: 'Thaw', daysInMonth: 40 })
    await window.api.createMonth({ projectId, name: 'Long Light', daysInMonth: 23 })
    for (const number of [1, 2, 3, 4]) {
      await window.api.createWeekday({ projectId, name: `Day ${number}`, number })
    }
  }, projectId)
  await loadAnew(page)
  // Zooms and moves the view while there is no date yet, so the marker looked for at the end
  // cannot be in view just because nothing was touched.
  for (const key of ['+', '+', 'ArrowRight', 'ArrowRight']) {
    await page.getByTestId('chronology-surface').press(key)
  }
  await button(page, 'Add Date').click()
  const dialog = await beginDate(page, 'Birth')
  await drawn(page)
  // Measured once and then pressed by coordinates. If the button moved when a longer or shorter
  // month came up, the next press would miss it; a locator's own click would look for the button
  // again and hide that.
  const next = (await button(page, 'Next month').boundingBox())!
  for (const month of ['Long Light', 'Thaw', 'Long Light', 'Thaw']) {
    await page.mouse.click(next.x + next.width / 2, next.y + next.height / 2)
    await page.getByRole('grid', { name: month }).waitFor()
    await drawn(page)
  }
  const picker = page.getByRole('dialog', { name: 'Pick a date' })
  await page.getByTitle('Choose month and year').click()
  const months = page.getByRole('listbox', { name: 'Month' })
  for (const [distance, month] of [
    [-32, 'Long Light'],
    [32, 'Thaw'],
  ] as const) {
    // The same turn by drag: up for the next month, down to come back. The button in the picker
    // must name the month that the wheel stops at.
    await dragBy(page, months, distance)
    await picker.getByRole('button', { name: month }).waitFor()
  }
  await months.click()
  await button(picker, 'Jump to').click()

  const bottomOf = async (part: Locator) => {
    const { y, height } = (await part.boundingBox())!
    return y + height
  }
  await page.setViewportSize({ width: 1366, height: 640 })
  await drawn(page)
  // In a low window the last button must still end inside the picker, or it would be cut off
  // there.
  expect(await bottomOf(button(page, 'Relative to another date'))).toBeLessThan(
    await bottomOf(picker),
  )
  await page.setViewportSize({ width: 1440, height: 875 })
  await drawn(page)
  // Both presses go to one measured spot. The first sets the start and the second the end, so the
  // cell must stay where it is after the first, and the result is a date from day 7 to day 7.
  const day = (await page.locator('.day-cell[aria-label="Day 7"]').boundingBox())!
  for (let click = 0; click < 2; click++) {
    await page.mouse.click(day.x + day.width / 2, day.y + day.height / 2)
    await drawn(page)
  }
  await button(dialog, 'Add Date').click()
  const dates = () => page.evaluate(id => window.api.getProjectConceptDates(id), projectId)
  await expect.poll(dates).toMatchObject([{ date: { start_day: 7, end_day: 7 } }])
  await marker(page, 'Birth').waitFor()
})

/** Downwards, after a first small move that starts the drag. It ends at rest, so nothing glides on. */
async function dragBy(page: Page, target: Locator, distance: number) {
  await target.hover()
  const { x, y, width, height } = (await target.boundingBox())!
  // Takes the distance from the middle of the target, not from the last place of the pointer.
  const moveTo = (down: number) => page.mouse.move(x + width / 2, y + height / 2 + down)
  await page.mouse.down()
  await moveTo(10)
  // The first 10 pixels are kept on top of the distance, so a drag of 32 ends 42 below the middle
  // and one of -32 ends 22 above it.
  await moveTo(10 + distance)
  // These moves cover no ground, so a speed worked out from the latest ones has fallen to zero
  // before the button is let go.
  for (let sample = 0; sample < 16; sample++) await moveTo(10 + distance)
  await drawn(page)
  await page.mouse.up()
}

test('a row added below many dates comes into sight, and letters typed then add no more', async () => {
  const { page, projectId } = await openChronology()
  await page.evaluate(async id => {
    for (const name of ['Tobin', 'Thea', 'Ida']) await window.api.createConcept(id, null, name)
    // Sixty dates in one segment make the chronology long enough to push a new row out of sight.
    const { id: segmentId } = await window.api.createSegment(id)
    for (let index = 0; index < 60; index++) {
      await window.api.addAttribute('segment', segmentId, `Scene ${index}`, '', {
        attribute_type: 'date',
        start_year: 1811,
      })
    }
  }, projectId)
  await loadAnew(page)
  await page.getByTestId('chronology-add-concept-row').click()
  await page.getByRole('option', { name: 'Mara' }).click()
  const row = page.getByTestId('chronology-concept-row').getByRole('link', { name: 'Mara' })
  const toolbar = page.getByTestId('chronology-add-concept-row')
  // A part that is not drawn has no box. NaN is less than nothing, so the poll goes on until the
  // row appears instead of failing on a missing value.
  const bottomOf = async (part: Locator) => {
    const box = await part.boundingBox()
    return box ? box.y + box.height : Number.NaN
  }
  // The row is measured again at each try, the toolbar once before the first.
  await expect.poll(() => bottomOf(row)).toBeLessThan(await bottomOf(toolbar))
  // The letters have to be typed on the focused button, or the check below would prove nothing.
  // "Tobin" names a concept that has no row yet and could therefore be added by mistake.
  await page.locator('[data-testid=chronology-add-concept-row]:focus').waitFor()
  await page.keyboard.type('Tobin')
  await drawn(page)
  // Counted once, after a drawn frame. Polling for 1 could succeed before a second row turned up.
  expect(await page.getByTestId('chronology-concept-row').count()).toBe(1)
})

test('a war opens wherever its bar is pressed, right there', async () => {
  const { page, projectId } = await openChronology()
  await page.evaluate(async id => {
    // Salt War stands alone, while the years of Ash War and of Tobin fall within those of Long
    // War. The long bar thus has to answer where other dates are close by. Tobin has no end and is
    // not pressed.
    for (const [name, start_year, end_year] of [
      ['Salt War', 100, 160],
      ['Long War', 300, 700],
      ['Ash War', 320, 420],
      ['Tobin', 365, null],
    ] as const) {
      const war = await window.api.createConcept(id, null, name)
      const date = { attribute_type: 'date', start_year, end_year } as const
      await window.api.addAttribute('concept', war.id, 'Years', '', date)
    }
  }, projectId)
  await loadAnew(page)
  for (const name of ['Salt War', 'Long War', 'Ash War']) {
    const bar = page.locator(`.timeline-marker[data-dot-only][title^="${name}"]`)
    await bar.waitFor()
    const { x, y, width } = (await bar.boundingBox())!
    // Near both ends and at a third of the length, because a preview tied to the middle or the
    // start of the bar would open far from some of these.
    for (const pressedAt of [x + 6, x + width / 3, x + width - 6]) {
      await page.mouse.move(pressedAt, y - 30)
      // The pointer comes down from above in small steps, so the page sees it arrive as it would a
      // hand. Raw presses go to whatever lies on top at that point, where a locator's click would
      // insist on the bar itself.
      await page.mouse.move(pressedAt, y + 5, { steps: 4 })
      await page.mouse.down()
      await page.mouse.up()
      const preview = page.getByRole('dialog', { name })
      await preview.waitFor()
      const box = (await preview.boundingBox())!
      // The sideways gap between the press and the preview. With a box from 500 to 800 and a press
      // at 490 it is max(10, -310) = 10; a press between the two edges gives a negative number and
      // passes too.
      expect(Math.max(box.x - pressedAt, pressedAt - box.x - box.width)).toBeLessThan(20)
      await page.keyboard.press('Escape')
      // The following press opens a preview of the same name, so the old one has to be gone or it
      // would be measured instead.
      await preview.waitFor({ state: 'detached' })
    }
  }
})

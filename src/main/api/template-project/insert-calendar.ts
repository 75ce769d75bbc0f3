/*
 * Stores the story's calendar for one project: settings, months, weekdays, seasons and eras. The
 * counts in the settings are taken from the story lists, so they follow when a list changes.
 * Months go in before eras, because an era refers to the id of the first month. What comes back is
 * a lookup from year to era id, which the caller needs for storing dates.
 */
import type { Transaction } from '@main/db/database'
import {
  erasTable,
  monthsTable,
  seasonsTable,
  timeSystemSettingsTable,
  weekdaysTable,
} from '@shared/db/schemas/calendar'
import { eras, months, seasons, weekdays } from './story/calendar'

/** Returns the id of the era that a year lies in. */
export type EraOfYear = (year: number) => number

export function insertCalendar(transaction: Transaction, project_id: number): EraOfYear {
  transaction
    .insert(timeSystemSettingsTable)
    .values({
      project_id,
      days_per_week: weekdays.length,
      months_per_year: months.length,
      epoch_year: 1,
      epoch_weekday: 0,
      eras_continue_years: 1,
      month_display: 'name',
      date_format: 'DMY',
      date_separator: ' ',
      use_leading_zeros: 0,
    })
    .run()
  const [firstMonth] = transaction
    .insert(monthsTable)
    .values(
      months.map(([name, abbreviation, days_in_month, description], index) => {
        // Months count from 1. Seasons and story dates refer to this number, so moving a month in
        // the list changes what they mean.
        const number = index + 1
        return {
          project_id,
          name,
          abbreviation,
          number,
          days_in_month,
          position: number,
          description,
        }
      }),
    )
    .returning()
    .all()
  insertWeekdays(transaction, project_id)
  insertSeasons(transaction, project_id)
  return insertEras(transaction, project_id, firstMonth!.id)
}

function insertWeekdays(transaction: Transaction, project_id: number): void {
  const rows = weekdays.map(([name, abbreviation, description], index) => {
    const number = index + 1
    // The last weekday in the list is the day of rest: number 7 of 7, Stillday. A day added after
    // it would take over that role.
    const is_rest_day = number === weekdays.length ? 1 : 0
    return { project_id, name, abbreviation, number, position: number, description, is_rest_day }
  })
  transaction.insert(weekdaysTable).values(rows).run()
}

function insertSeasons(transaction: Transaction, project_id: number): void {
  // Each from and to is a pair of month number and day, so [3, 15] ends a season on day 15 of the
  // third month.
  const rows = seasons.map(({ name, color, from, to }, index) => ({
    project_id,
    name,
    color,
    start_month: from[0],
    start_day: from[1],
    end_month: to[0],
    end_day: to[1],
    position: index + 1,
  }))
  transaction.insert(seasonsTable).values(rows).run()
}

/** The first month is meant by its id here, everywhere else months are numbers. */
function insertEras(transaction: Transaction, project_id: number, firstMonthId: number): EraOfYear {
  const rows = transaction
    .insert(erasTable)
    .values(
      eras.map(({ name, abbreviation, startsAtYear, color }, index) => {
        // An era ends in the year before the next one starts: with starts at 1 and 1450 the first
        // ends in 1449. The last era has no successor, and its null end leaves it open.
        const next = eras[index + 1]
        return {
          project_id,
          name,
          abbreviation,
          color,
          starts_at_year: startsAtYear,
          start_date_year: startsAtYear,
          start_date_month: firstMonthId,
          start_date_day: 1,
          end_year: next ? next.startsAtYear - 1 : null,
          position: index + 1,
        }
      }),
    )
    .returning()
    .all()
  // Takes the last era that starts in or before the year, which depends on eras listed by rising
  // start. 1449 gives the first era, 1450 and 1452 the second. A year before 1 matches none, and
  // reading the id then throws.
  return year => rows.findLast(era => (era.starts_at_year ?? 0) <= year)!.id
}

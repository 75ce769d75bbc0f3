/*
 * Turns the fields a page sent for a project into values for its database row, or throws at the
 * first one not allowed. A table pairs each changeable column with a reader, built from small
 * functions that wrap one another, and the type of a change is derived from the same table.
 * Reading walks that table and not the sent keys, so a key without a reader, such as `id`, never
 * reaches the result. Nothing is written here: the caller gets its values only after the last
 * reader has passed.
 */
import { normalizeHexColor } from '@shared/colors/hex-color'
import type { projectsTable } from '@shared/db/schemas/project'
import {
  isBookCoverFrame,
  isBookCoverLine,
  isBookDesign,
  isBookMark,
  isShelfFace,
} from '@shared/library/book-look'
import { serializeProjectFeatureFlags } from '@shared/preferences/feature-modules'
import { DATE_KEY_PATTERN } from '@shared/stats/date-key'
import type { ProjectRow } from './project-record'

/** Gives the value to store for what a page sent, or refuses it. `undefined` leaves the column. */
type Reader = (value: unknown) => unknown

const asGiven: Reader = value => value

/**
 * Has no case of its own for a missing value: a key sent as undefined is refused, not skipped,
 * unless `isAllowed` takes it.
 */
const only =
  (isAllowed: (value: unknown) => boolean, message: string): Reader =>
  value => {
    if (!isAllowed(value)) throw new Error(message)
    return value
  }

/**
 * Undefined clears the column just as null does, so a page that wants to leave it alone must omit
 * the key.
 */
const orNull =
  (read: Reader): Reader =>
  value =>
    value === null || value === undefined ? null : read(value)

/**
 * For columns that can't be emptied: null becomes undefined too, which drizzle leaves out of an
 * update, so `name: null` keeps the old name.
 */
const unlessMissing =
  (read: Reader): Reader =>
  value =>
    value === null || value === undefined ? undefined : read(value)

const isFlag = (value: unknown) => value === 0 || value === 1

/**
 * Both ends are allowed: 36 and 100 pass as a spine's width, 35.5 doesn't. `Number.isInteger`
 * converts nothing, so the string '36' fails too.
 */
const integerBetween = (field: string, lowest: number, highest: number) =>
  only(
    value => Number.isInteger(value) && Number(value) >= lowest && Number(value) <= highest,
    `${field} must be an integer between ${lowest} and ${highest}.`,
  )

const hexColor =
  (message: string): Reader =>
  value => {
    // An empty string has to be caught before the normalizer, whose empty result means a refusal
    // and not a cleared color.
    if (value === null || value === undefined || value === '') return null
    const color = normalizeHexColor(String(value))
    if (!color) throw new Error(message)
    return color
  }

const themeId = (field: string) =>
  orNull(
    only(
      value => typeof value === 'string' && value !== '',
      `${field} must be a theme ID or null.`,
    ),
  )

const calendarDate = orNull(value => {
  if (typeof value !== 'string' || !DATE_KEY_PATTERN.test(value)) {
    throw new Error('analytics_start_date must be YYYY-MM-DD or null.')
  }
  const date = new Date(`${value}T00:00:00Z`)
  // A day that doesn't exist gives an invalid date or rolls over: 2023-02-29 may become
  // 2023-03-01, which no longer starts with what was sent. The NaN test goes first because
  // `toISOString` throws on an invalid date.
  const isInCalendar = !Number.isNaN(date.getTime()) && date.toISOString().startsWith(value)
  if (!isInCalendar) throw new Error('analytics_start_date must be a valid calendar date.')
  return value
})

/** Every column that a page may change, in the order in which they are checked. */
const readers = {
  analytics_start_date: calendarDate,
  archived: only(isFlag, 'archived must be 0 or 1.'),
  spine_width: integerBetween('spine_width', 36, 100),
  spine_height: integerBetween('spine_height', 120, 280),
  spine_lean_degrees: integerBetween('spine_lean_degrees', -16, 16),
  spine_variant: only(isBookDesign, 'spine_variant must be a supported book design.'),
  color: hexColor('Project color must be a valid hex color.'),
  spine_text_color: hexColor('Spine text color must be a valid hex color.'),
  spine_text_flipped: only(isFlag, 'spine_text_flipped must be 0 or 1.'),
  shelf_face: only(isShelfFace, 'shelf_face must be spine or cover.'),
  book_mark: only(isBookMark, 'book_mark must be a supported book ornament.'),
  cover_frame: only(isBookCoverFrame, 'cover_frame must be a supported cover frame.'),
  cover_line: only(isBookCoverLine, 'cover_line must be a supported cover divider line.'),
  cover_mark: only(isBookMark, 'cover_mark must be a supported book ornament.'),
  appearance_mode: orNull(
    only(
      value => value === 'light' || value === 'dark' || value === 'system',
      'appearance_mode must be light, dark, or system.',
    ),
  ),
  appearance_light_theme: themeId('appearance_light_theme'),
  appearance_dark_theme: themeId('appearance_dark_theme'),
  name: unlessMissing(asGiven),
  // `JSON.stringify(undefined)` is undefined, so a description sent as undefined leaves the
  // column, while null clears it.
  description: value => (value === null ? null : JSON.stringify(value)),
  feature_flags: unlessMissing(serializeProjectFeatureFlags),
  icon: asGiven,
  banner_image_id: asGiven,
  banner_position_x: asGiven,
  banner_position_y: asGiven,
  graph_image_mode: asGiven,
  graph_image_id: asGiven,
  graph_image_opacity: asGiven,
  graph_image_size: asGiven,
  graph_image_position_x: asGiven,
  graph_image_position_y: asGiven,
  graph_image_blur: asGiven,
  graph_image_zoom: asGiven,
  chronology_image_mode: asGiven,
  chronology_image_id: asGiven,
  chronology_image_opacity: asGiven,
  chronology_image_size: asGiven,
  chronology_image_position_x: asGiven,
  chronology_image_position_y: asGiven,
  chronology_image_blur: asGiven,
  chronology_image_zoom: asGiven,
  appearance_override_enabled: asGiven,
  appearance_theme: asGiven,
  appearance_font: asGiven,
  appearance_title_font: asGiven,
  target_rorar_length: asGiven,
  target_deadline_date: asGiven,
  writing_days_mask: asGiven,
} satisfies Partial<Record<keyof ProjectRow, Reader>>

type ChangeableColumn = keyof typeof readers

/** What a page sends: the project's id and only the fields that changed. */
export type ProjectChanges = { readonly id: number } & {
  readonly [Column in ChangeableColumn]?: Column extends 'description' | 'feature_flags'
    ? unknown
    : ProjectRow[Column]
}

export type ProjectValues = Partial<typeof projectsTable.$inferInsert>

/**
 * The columns to write. `archived` and the design are checked with every update, so that a row which
 * came from elsewhere with a value that no page can draw is noticed.
 */
export function readProjectChanges(changes: ProjectChanges, stored: ProjectRow): ProjectValues {
  // The stored design stands before the spread, so that a sent one replaces it; `archived` stands
  // after it, so that null or undefined falls back to the stored value.
  const given: Readonly<Record<string, unknown>> = {
    spine_variant: stored.spine_variant,
    ...changes,
    archived: changes.archived ?? stored.archived,
  }
  // `in` asks for the key, not for a value: `{ color: undefined }` is read, and clears the color.
  const values = Object.entries(readers)
    .filter(([column]) => column in given)
    .map(([column, read]) => [column, read(given[column])])
  return Object.fromEntries(values)
}

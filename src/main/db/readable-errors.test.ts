/*
 * Checks which sentence a database error gets, and the order in which the sources are tried: a
 * message for the named constraint, a field label, the caller's fallback for that kind, then the
 * built-in text. A translated error must also keep its code and have the driver's error as its
 * cause.
 */
import { describe, expect, it } from 'vitest'
import { type ErrorWording, toHumanReadableSqliteError } from './readable-errors'

/**
 * Only labels.name has a label. In `labels.project_id, labels.name` the first column has none, so
 * the second supplies `Label name`; `series.name` finds no label and gets the fallback.
 */
const wording: ErrorWording = {
  fieldLabels: { labels: { name: 'Label name' } },
  constraintMessages: { note_owner: 'A note needs an owner.' },
  fallbackMessages: { unique: 'It exists already.' },
}

const failure = (code: string | undefined, message: string) =>
  Object.assign(new Error(message), { code })

describe('a failure in the writer’s words', () => {
  it.each([
    [
      'SQLITE_CONSTRAINT_UNIQUE',
      'UNIQUE constraint failed: labels.project_id, labels.name',
      'Label name must be unique.',
    ],
    [
      'SQLITE_CONSTRAINT_NOTNULL',
      'NOT NULL constraint failed: labels.name',
      'Label name is required.',
    ],
    ['SQLITE_CONSTRAINT_UNIQUE', 'UNIQUE constraint failed: series.name', 'It exists already.'],
    [undefined, 'Unique Constraint Failed: series.name', 'It exists already.'],
    ['SQLITE_CONSTRAINT_CHECK', 'CHECK constraint failed: note_owner', 'A note needs an owner.'],
    [
      'SQLITE_CONSTRAINT_FOREIGNKEY',
      'FOREIGN KEY constraint failed',
      'Something this item depends on no longer exists. Please open the page again.',
    ],
    [
      'SQLITE_READONLY_DBMOVED',
      'whatever',
      'Larkspine cannot write to this project. Check that the project folder is not read-only and that you have permission to edit it.',
    ],
    [
      'SQLITE_BUSY_SNAPSHOT',
      'database is locked',
      'Larkspine could not save because the project database is locked. Close other Larkspine windows using this project and try again.',
    ],
  ])('%s: %s', (code, message, expected) => {
    const error = failure(code, message)
    expect(toHumanReadableSqliteError(error, wording)).toMatchObject({
      message: expected,
      code,
      cause: error,
    })
  })

  // toBe asks for the very same object, not for one with an equal message.
  it('leaves alone what is no failure of the database', () => {
    for (const other of [new Error('Name cannot be empty'), new DOMException('aborted'), null]) {
      expect(toHumanReadableSqliteError(other, wording)).toBe(other)
    }
  })
})

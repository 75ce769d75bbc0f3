import { messageOf } from '../utils/message-of'

/** What the writer reads when the database refuses a row, by cause. */
export const CONSTRAINT_FAILURE_MESSAGES = {
  unique: 'This value must be unique.',
  notNull: 'Some required information is missing.',
  foreignKey: 'Something this item depends on no longer exists. Please open the page again.',
  check: 'The value is not valid.',
  primaryKey: 'This item conflicts with existing data.',
} as const

// Only an error's message reaches the pages, so they recognise the cause by it.

/** A unique index refused a row, or an operation found that the name "already exists". */
export const isNameTakenError = (error: unknown) => /unique|already exists/i.test(messageOf(error))

export const isMissingParentError = (error: unknown) =>
  messageOf(error).includes(CONSTRAINT_FAILURE_MESSAGES.foreignKey)

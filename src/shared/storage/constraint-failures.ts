import { messageOf } from '../utils/message-of'

// SQLite's own wording reaches the pages as the error's message.

/** A unique index refused a row, or an operation found that the name "already exists". */
export const isNameTakenError = (error: unknown) => /unique|already exists/i.test(messageOf(error))

export const isMissingParentError = (error: unknown) => /foreign key/i.test(messageOf(error))

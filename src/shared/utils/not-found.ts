/** Only an error's message reaches the pages, so both sides know these errors by these words. */
const NOT_FOUND_MARKER = 'not found'

/** For a record that does not exist or lies in the trash: `notFound('Folder with id 3')`. */
export const notFound = (subject: string) => new Error(`${subject} ${NOT_FOUND_MARKER}`)

export const isNotFoundError = (error: unknown) =>
  error instanceof Error && error.message.includes(NOT_FOUND_MARKER)

/** What the writer reads when the workspace can't be read or written, by cause. */
export const STORAGE_FAILURE_MESSAGES = {
  busy: 'Larkspine could not save because the project database is busy. Close other Larkspine windows using this project and try again.',
  locked:
    'Larkspine could not save because the project database is locked. Close other Larkspine windows using this project and try again.',
  readonly:
    'Larkspine cannot write to this project. Check that the project folder is not read-only and that you have permission to edit it.',
  cantOpen:
    'Larkspine could not open the project database. The folder may have moved, been deleted, or become unavailable.',
  full: 'Larkspine could not save because the disk or storage location is full.',
  corrupt:
    'Larkspine could not read this project database. It may be damaged or incomplete. Try restoring from a backup.',
  io: 'Larkspine could not read or write to the project database. Check that the project folder is available and try again.',
  moved:
    'Larkspine could not save because the project database was moved, deleted or replaced while it was open. Check the project folder and try again.',
  indexRebuilt:
    'The search index of this project was damaged. Larkspine has rebuilt it from your texts. Please try again.',
} as const

export type StorageFailure = keyof typeof STORAGE_FAILURE_MESSAGES

const storageFailures = Object.keys(STORAGE_FAILURE_MESSAGES) as StorageFailure[]

/** Only an error's message reaches the pages, so they recognise the cause by it. */
export function storageFailureOf(error: unknown): StorageFailure | undefined {
  if (!(error instanceof Error)) return undefined
  return storageFailures.find(cause => error.message.includes(STORAGE_FAILURE_MESSAGES[cause]))
}

/** The sentence for the writer; undefined when the storage is not what failed. */
export function storageFailureMessage(error: unknown): string | undefined {
  const cause = storageFailureOf(error)
  return cause && STORAGE_FAILURE_MESSAGES[cause]
}

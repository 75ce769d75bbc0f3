import type { ShelvedProject } from '@pages/foundation/data/library/project-lists'
import type { LookPatch } from '../books/book-look'

/** What every control of a book's look gets. */
export type LookEditor = {
  readonly project: ShelvedProject
  /** Shows fields on this book alone; undefined shows the stored value again. */
  readonly onPreview: (patch: LookPatch) => void
  readonly onCommit: (patch: LookPatch) => void
}

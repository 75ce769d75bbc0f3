import type { ImportedDocument } from '@pages/editor/import/import-document'
import { countUnreadPictures, storePictures } from '@pages/features/documents/import/store-pictures'
import type { DocumentKind } from '@shared/content/rich-content'

export type ImportOutcome = {
  readonly createdCount: number
  readonly unreadPictureCount: number
  /** The first failure, in the order of the entries. The entries that were created stay. */
  readonly failure?: { readonly reason: unknown }
}

/** Longer requests are sent to the main process in another way, and those after them could overtake them. */
const LONGEST_SENT_AHEAD = 200_000

/** Creates one segment or concept for each entry, in their order, at the end of its tree. */
export async function importEntries(
  projectId: number,
  target: DocumentKind,
  entries: readonly ImportedDocument[],
  onCreated: (count: number) => void,
): Promise<ImportOutcome> {
  const create = target === 'concept' ? window.api.importConcept : window.api.importSegment
  const requests = []
  for (const { name, description, aliases, tags, note } of entries) {
    const stored = { ...(await storePictures(description, projectId, name)), type: 'doc' } as const
    requests.push({ projectId, name, description: stored, aliases, tags, note })
  }
  let createdCount = 0
  let unreadPictureCount = 0
  let failure: ImportOutcome['failure']
  const all: Promise<void>[] = []
  for (const request of requests) {
    const stored = create(request).then(
      () => {
        unreadPictureCount += countUnreadPictures(request.description)
        onCreated(++createdCount)
      },
      reason => {
        failure ??= { reason }
      },
    )
    all.push(stored)
    const isLong = JSON.stringify(request).length > LONGEST_SENT_AHEAD
    // sends one chapter while the one before it is stored
    await all.at(isLong ? -1 : -2)
  }
  await Promise.all(all)
  return { createdCount, unreadPictureCount, failure }
}

import type { ImportedDocument } from '@pages/editor/import/import-document'
import { countUnreadPictures, storePictures } from '@pages/features/documents/import/store-pictures'
import type { DocumentKind } from '@shared/content/rich-content'

export type ImportOutcome = {
  readonly createdCount: number
  readonly unreadPictureCount: number
  /** The first failure, in the order of the entries. The entries that were created stay. */
  readonly failure?: { readonly reason: unknown }
}

/** Creates one segment or concept for each entry, in their order, at the end of its tree. */
export async function importEntries(
  projectId: number,
  target: DocumentKind,
  entries: readonly ImportedDocument[],
  onCreated: (count: number) => void,
): Promise<ImportOutcome> {
  const create = target === 'concept' ? window.api.importConcept : window.api.importSegment
  const requests = []
  for (const { name, description } of entries) {
    const stored = await storePictures(description, projectId, name)
    requests.push({ projectId, name, description: { ...stored, type: 'doc' } as const })
  }
  let createdCount = 0
  let unreadPictureCount = 0
  let failure: ImportOutcome['failure']
  // One after the other: sent together, a long chapter would arrive behind the shorter ones.
  for (const request of requests) {
    try {
      await create(request)
      unreadPictureCount += countUnreadPictures(request.description)
      onCreated(++createdCount)
    } catch (reason) {
      failure ??= { reason }
    }
  }
  return { createdCount, unreadPictureCount, failure }
}

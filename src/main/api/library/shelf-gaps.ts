import { inTransaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { normalizeShelfGap } from '@shared/library/library-rules'
import { eq } from 'drizzle-orm'
import { libraryItemNotFound, parseLibraryId } from './arguments'

const MAX_GAP_CHANGES = 8

export type ShelfGap = { readonly projectId: number; readonly gapBefore: number }

export function setShelfGaps(changes: readonly ShelfGap[]): void {
  const gaps = parseGaps(changes)
  inTransaction(transaction => {
    for (const { projectId, gapBefore } of gaps) {
      const { changes } = transaction
        .update(projectsTable)
        .set({ shelf_gap_before: gapBefore })
        .where(eq(projectsTable.id, projectId))
        .run()
      if (changes === 0) throw libraryItemNotFound('Project', projectId)
    }
  })
}

function parseGaps(value: unknown): ShelfGap[] {
  if (!Array.isArray(value) || value.length === 0 || value.length > MAX_GAP_CHANGES) {
    throw new Error('Shelf gaps must be a short list of book spacings.')
  }
  return value.map((change: Partial<ShelfGap> | null) => {
    if (!Number.isFinite(change?.gapBefore)) throw new Error('Shelf gap must be a finite number.')
    const projectId = parseLibraryId(change?.projectId, 'Project')
    return { projectId, gapBefore: normalizeShelfGap(Number(change?.gapBefore)) }
  })
}

/*
 * Stores the gap in front of the given projects, in one transaction: an id without a project
 * throws, and gaps set earlier in the loop are not kept.
 */
import { inTransaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { normalizeShelfGap } from '@shared/library/library-rules'
import { eq } from 'drizzle-orm'
import { libraryItemNotFound } from './not-found'

export type ShelfGap = { readonly projectId: number; readonly gapBefore: number }

export function setShelfGaps(gaps: readonly ShelfGap[]): void {
  inTransaction(transaction => {
    for (const { projectId, gapBefore } of gaps) {
      const { changes } = transaction
        .update(projectsTable)
        .set({ shelf_gap_before: normalizeShelfGap(gapBefore) })
        .where(eq(projectsTable.id, projectId))
        .run()
      // SQLite counts matched rows, so 0 means there is no such project, not an unchanged gap.
      if (changes === 0) throw libraryItemNotFound('Project', projectId)
    }
  })
}

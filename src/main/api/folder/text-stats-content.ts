/*
 * Gathers the countable text below a folder as one string. The outline is read first and flattened
 * into segment ids in reading order; the segments' texts are then read one by one, with a pause
 * before each. The order is therefore fixed before the first pause, while each text is as it
 * stands when its turn comes.
 */
import { setImmediate } from 'node:timers/promises'
import { comparePositionThenId } from '@main/api/planning/planning-graph'
import { isCounted } from '@main/api/planning/planning-segments'
import { readPlanningFolders } from '@main/api/planning/project-outline'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { splitParagraphs } from '@shared/prose/words-and-sentences'
import { collectSubtreeIds } from '@shared/tree/subtree'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, isNull } from 'drizzle-orm'

/** The text below a folder in reading order, for its statistics: that whose words count. */
export async function getFolderTextStatsContent(folderId: number): Promise<string> {
  const folder = getDb()
    .select()
    .from(foldersTable)
    .where(and(eq(foldersTable.id, folderId), isNull(foldersTable.deleted_at)))
    .get()
  if (!folder) throw new Error('Folder not found')
  const { project_id: projectId, folder_type } = folder
  // A folder dropped here takes what lies below it along, since the walk reaches subfolders only
  // through this list.
  const folders = readPlanningFolders(projectId, folder_type).filter(isCounted)
  const pieces: string[] = []
  for (const segmentId of listInReadingOrder(folderId, folders)) {
    // A manuscript takes a while to read; other requests get their turn between the segments.
    await setImmediate()
    const text = readText(segmentId)
    if (text) pieces.push(text)
  }
  return pieces.join('\n\n')
}

function listInReadingOrder(
  folderId: number,
  folders: ReturnType<typeof readPlanningFolders>,
): number[] {
  // Limits the segment query to the folders below the start, and also bounds the walk through
  // `unread`.
  const included = collectSubtreeIds(folders, [folderId])
  const segments = getDb()
    .select({
      id: segmentsTable.id,
      folderId: segmentsTable.folder_id,
      position: segmentsTable.position,
      exclude_from_word_count: segmentsTable.exclude_from_word_count,
    })
    .from(segmentsTable)
    .where(and(isOneOf(segmentsTable.folder_id, [...included]), isNull(segmentsTable.deleted_at)))
    .all()
    .filter(isCounted)
  // Gives folders and segments one shape, so that they can be sorted together; `kind` keeps apart
  // a folder and a segment with the same id.
  const placed = (kind: 'folder' | 'segment', id: number, position: number | null) => ({
    kind,
    id,
    position,
  })
  const children = groupPairs([
    ...folders.map(
      ({ parent_folder_id, id, position }) =>
        [parent_folder_id, placed('folder', id, position)] as const,
    ),
    ...segments.map(
      ({ folderId, id, position }) => [folderId, placed('segment', id, position)] as const,
    ),
  ])
  // Each folder is taken out when it is visited. `delete` returns false for a second visit or a
  // folder outside the subtree, which also ends a loop of parents.
  const unread = new Set(included)
  const listBelow = (id: number): number[] => {
    if (!unread.delete(id)) return []
    const ordered = [...(children.get(id) ?? [])].sort(comparePositionThenId)
    // If folder 1 holds folder 2 before segment 5, and folder 2 holds segment 7, the result is 7,
    // 5: a subfolder is read in full at its own place.
    return ordered.flatMap(({ kind, id }) => (kind === 'folder' ? listBelow(id) : id))
  }
  return listBelow(folderId)
}

/**
 * Whitespace is collapsed within each paragraph, after the split, so the blank lines between
 * paragraphs remain.
 */
function readText(segmentId: number): string {
  const segment = getDb()
    .select({ description: segmentsTable.description })
    .from(segmentsTable)
    .where(eq(segmentsTable.id, segmentId))
    .get()
  return splitParagraphs(segment?.description).map(collapseWhitespace).join('\n\n')
}

/*
 * Builds a manuscript of folders and segments in a new workspace, then times getProjectFiles
 * against one prepared statement over the same tables. The statement is prepared once, before the
 * runs, so the baseline is reading alone.
 */
import { getProjectFiles } from '@main/api/tree/project-files'
import { getDb, getSqliteConnection } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { type Benchmark, compare } from './lib/compare'

const FOLDERS = 500
const SEGMENTS = 5000

/**
 * What the sidebar waits for: the file tree of a very large manuscript, over one plain statement that
 * reads the same columns of the same rows.
 */
const benchmark: Benchmark = { limit: 1.55, measure }
export default benchmark

async function measure() {
  const workspace = createTestWorkspace()
  const projectId = insertManuscript()
  const connection = getSqliteConnection()
  // UNION ALL matches columns by place, not by name: a segment's word_count comes back as `icon`,
  // and NULL fills its folder_type. That does not matter here, as the rows are only read and
  // dropped.
  const statement = connection.prepare(`
    SELECT id, project_id, parent_folder_id, name, icon, color, exclude_from_word_count,
      exclude_from_outline, sidebar_section_order, position, folder_type, created_at, updated_at
    FROM folders WHERE project_id = :id AND deleted_at IS NULL
    UNION ALL
    SELECT id, project_id, folder_id, name, word_count, readonly, exclude_from_word_count,
      exclude_from_outline, sidebar_section_order, position, NULL, created_at, updated_at
    FROM segments WHERE project_id = :id AND deleted_at IS NULL`)
  const measured = await compare({
    subject: () => getProjectFiles(projectId),
    baseline: () => statement.all({ id: projectId }),
    rounds: 60,
    warmUps: 20,
  })
  workspace.close()
  return measured
}

/** Every tenth folder stands at the top, the others in it. */
function insertManuscript(): number {
  const project_id = insertProject().id
  // The parents are worked out from ids that start at 1 in the order of insertion. Index 13 gets
  // 13 - 3 + 1 = 11, which is the id of index 10, a folder at the top.
  const folders = Array.from({ length: FOLDERS }, (_, index) => ({
    project_id,
    name: `Part ${index}`,
    folder_type: 'segment' as const,
    parent_folder_id: index % 10 === 0 ? null : index - (index % 10) + 1,
    position: index,
  }))
  const segments = Array.from({ length: SEGMENTS }, (_, index) => ({
    project_id,
    name: `Chapter ${index}`,
    folder_id: (index % FOLDERS) + 1,
    position: index,
    word_count: 2500,
  }))
  // Inserted one by one and in order, so that a parent is there before its children.
  for (const folder of folders) getDb().insert(foldersTable).values(folder).run()
  for (const segment of segments) getDb().insert(segmentsTable).values(segment).run()
  return project_id
}

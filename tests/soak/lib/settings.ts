import { getSqliteConnection } from '@main/db/database'
import { query } from '@main/sync/testing/chapters'

/*
 * Somebody who only looks around and changes settings. Each computer has its own, so that the last choice
 * is known whatever the others do meanwhile.
 */

const VIEW_COLUMNS = {
  Attic: 'segment_typewriter_blur_px',
  Boat: 'concept_typewriter_blur_px',
  Cabin: 'segment_dim_mode',
  Dune: 'concept_dim_mode',
}

const columnOf = (computer: string) => VIEW_COLUMNS[computer as keyof typeof VIEW_COLUMNS]

/** Changes two settings: one that has no row before, and one of several in a JSON text. */
export function changeSettings(computer: string, value: number): void {
  const connection = getSqliteConnection()
  const column = columnOf(computer)
  const [projectId] = query<number>('SELECT id FROM projects')
  // a backup from before the computer joined holds no book
  if (projectId === undefined) return
  connection
    .prepare(
      `INSERT INTO editor_view_preferences (project_id, ${column}) VALUES (?, ?)
      ON CONFLICT (project_id) DO UPDATE SET ${column} = excluded.${column}`,
    )
    .run(projectId, value)
  connection
    .prepare('UPDATE projects SET feature_flags = json_set(feature_flags, ?, ?) WHERE id = ?')
    .run(`$.${computer}`, value, projectId)
}

export function readSettings(computer: string): readonly unknown[] {
  const column = columnOf(computer)
  return [
    ...query(`SELECT ${column} FROM editor_view_preferences`),
    ...query('SELECT feature_flags ->> ? FROM projects', `$.${computer}`),
  ]
}

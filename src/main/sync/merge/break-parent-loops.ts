/*
 * Reads the parent links of both tables and clears one link per loop, which is enough to turn the
 * loop into a chain.
 */
import type { SqliteConnection } from '@main/db/open-database'

const PARENT_COLUMNS = { folders: 'parent_folder_id', entity_types: 'parent_type_id' }

/** Moves one member of each loop of folders or types to the top level: inside a loop, nothing shows. */
export function breakParentLoops(connection: SqliteConnection): void {
  for (const [table, column] of Object.entries(PARENT_COLUMNS)) {
    const links = connection.prepare<[], [number, number | null]>(
      `SELECT id, ${column} FROM ${table}`,
    )
    const detach = connection.prepare(`UPDATE ${table} SET ${column} = NULL WHERE id = ?`)
    for (const id of findOneMemberPerLoop(new Map(links.raw().all()))) detach.run(id)
  }
}

function findOneMemberPerLoop(parents: ReadonlyMap<number, number | null>): number[] {
  const walkThatReached = new Map<number, number>()
  return [...parents.keys()].flatMap(start => {
    let id: number | null = start
    while (id !== null && !walkThatReached.has(id)) {
      walkThatReached.set(id, start)
      id = parents.get(id) ?? null
    }
    // Only the walk that closes a loop meets its own mark. With parents 1→2, 2→3 and 3→2, the walk
    // from 1 returns to 2 and yields it; those from 2 and 3 stop at once on mark 1.
    return id !== null && walkThatReached.get(id) === start ? [id] : []
  })
}

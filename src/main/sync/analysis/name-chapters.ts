import type { SqliteConnection } from '@main/db/open-database'

export type Namer = (item: readonly [uuid: string, name: string]) => string

/** A chapter whose name others have is named with its part: the writer decides by it. */
export function createNamer(databases: readonly SqliteConnection[]): Namer {
  const finders = databases.map(connection =>
    connection
      .prepare<[string], [uuid: string, part: string | null]>(
        `SELECT segments.uuid, folders.name FROM segments
         LEFT JOIN folders ON folders.id = segments.folder_id WHERE segments.name = ?`,
      )
      .raw(),
  )
  return ([uuid, name]) => {
    const parts = new Map(finders.flatMap(finder => finder.all(name)))
    const part = parts.size > 1 && parts.get(uuid)
    return part ? `${name} (${part})` : name
  }
}

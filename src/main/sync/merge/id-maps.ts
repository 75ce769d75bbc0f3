import { entityTables, idMembers, parseEntityAddress } from '@main/db/entity-references'
import type { SqliteConnection } from '@main/db/open-database'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import { type Row, readIdsByUuid } from '../analysis/table-rows'

/**
 * For each table, another database's row ids in this database's numbering. `null` for a number that only
 * this one uses: a text that still names a row deleted there would name somebody else here.
 */
export type IdMaps = ReadonlyMap<string, Map<number, number | null>>

export function buildUuidIdMaps(live: SqliteConnection, source: SqliteConnection): IdMaps {
  const mapTable = (table: string) => {
    const liveIds = readIdsByUuid(live, table)
    const ids = new Map<number, number | null>(Array.from(liveIds.values(), id => [id, null]))
    for (const [uuid, id] of readIdsByUuid(source, table)) {
      const liveId = liveIds.get(uuid)
      if (liveId !== undefined) ids.set(id, liveId)
    }
    return [table, ids] as const
  }
  // books name their shelf, too
  const tables = new Set([...entityTables.values(), ...idMembers.values(), 'shelves'])
  return new Map([...tables].map(mapTable))
}

/** The id here of an entity of the other database; none when this database lacks it. */
export const findEntityId = (maps: IdMaps, kind: string, id: number) =>
  maps.get(entityTables.get(kind) ?? '')?.get(id) ?? undefined

/** An id that names nothing here stays as it is. One written as text stays text. */
function remapId(maps: IdMaps, table: string | undefined, value: unknown): unknown {
  const isText = typeof value === 'string' && /^\d+$/.test(value)
  if (typeof value !== 'number' && !isText) return value
  const id = maps.get(table ?? '')?.get(Number(value))
  if (id === undefined) return value
  return isText ? (id?.toString() ?? null) : id
}

function remapValue(maps: IdMaps, key: string, value: unknown, owner: Row): unknown {
  if (key === 'entityId') return remapId(maps, entityTables.get(`${owner.entityType}`), value)
  // A link that is new there is made here from its address; its id would name another link.
  if (key === 'data-external-link-id' && value !== null) {
    return maps.get('project_external_links')?.get(Number(value))?.toString() ?? null
  }
  if (key !== 'href') return remapId(maps, idMembers.get(key), value)
  const address = typeof value === 'string' ? parseEntityAddress(value) : null
  if (!address) return value
  const id = remapId(maps, address.table, address.id)
  return id && `/${address.folder}/${id}`
}

/** Translates every id in a stored document. Unchanged, it comes back byte for byte, hash and all. */
export function remapRichContent(text: string, maps: IdMaps): string {
  let hasChanged = false
  const visit = (value: unknown, key: string, owner: Row): unknown => {
    if (Array.isArray(value)) return value.map(item => visit(item, key, owner))
    if (isRecord(value)) {
      return Object.fromEntries(
        Object.entries(value).map(([name, member]) => [name, visit(member, name, value)]),
      )
    }
    const remapped = remapValue(maps, key, value, owner)
    hasChanged ||= remapped !== value
    return remapped
  }
  const document = visit(parseJson(text), '', {})
  return hasChanged ? JSON.stringify(document) : text
}

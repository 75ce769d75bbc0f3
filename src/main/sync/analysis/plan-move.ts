import type { SqliteConnection } from '@main/db/open-database'
import { mapThreeWay, type RemoteMove, type ThreeWay } from './findings'
import { isInTrash, type Row, readRowsByUuid } from './table-rows'

const CONFLICT = 'conflict'

/** The new value here; undefined when the other computer left it alone. */
type FieldMove = number | null | undefined | typeof CONFLICT

/** Returns a function that tells where the other computer moved a document, in this computer's ids. */
export function createMovePlanner(databases: ThreeWay<SqliteConnection>) {
  const planFolder = createParentPlanner(databases, 'folders', 'folder_id')
  const planType = createParentPlanner(databases, 'entity_types', 'type_id')

  return (rows: ThreeWay<Row>): RemoteMove | null | typeof CONFLICT => {
    const position = planField(
      mapThreeWay(rows, row => row.position),
      value => (typeof value === 'number' ? value : null),
    )
    const fields = { folder_id: planFolder(rows), type_id: planType(rows), position }
    const moved = Object.entries(fields).filter(([, value]) => value !== undefined)
    if (moved.some(([, value]) => value === CONFLICT)) return CONFLICT
    return moved.length > 0 ? Object.fromEntries(moved) : null
  }
}

function createParentPlanner(databases: ThreeWay<SqliteConnection>, table: string, column: string) {
  const parents = mapThreeWay(databases, each =>
    readRowsByUuid(each, table, ['id', 'uuid', 'deleted_at']),
  )
  const uuids = mapThreeWay(parents, rows => new Map([...rows].map(([uuid, { id }]) => [id, uuid])))

  const toLocalId = (uuid: string | undefined): FieldMove => {
    if (uuid === undefined) return null
    const parent = parents.local.get(uuid)
    // Inside a folder that lies in the trash here, the document would show nowhere.
    return parent && !isInTrash(parent) ? Number(parent.id) : CONFLICT
  }

  return (rows: ThreeWay<Row>) => {
    const parentOn = (side: keyof typeof rows) => uuids[side].get(rows[side][column])
    return planField(
      { base: parentOn('base'), local: parentOn('local'), remote: parentOn('remote') },
      toLocalId,
    )
  }
}

function planField<Value>(
  { base, local, remote }: ThreeWay<Value>,
  toLocal: (value: Value) => FieldMove,
): FieldMove {
  if (remote === base || remote === local) return undefined
  return local === base ? toLocal(remote) : CONFLICT
}

import { getSqliteConnection } from '@main/db/database'
import { entityTables } from '@main/db/entity-references'
import type { PageEntity } from '@shared/content/entity-path'

type EntityRef = { readonly type: PageEntity | 'project' | 'branch'; readonly id: number }

/** What rows are called in every version of the workspace; null for those that are missing. */
export const getEntityUuids = (refs: readonly EntityRef[]): readonly (string | null)[] =>
  refs.map(({ type, id }) => {
    const table = type === 'branch' ? 'document_branches' : entityTables.get(type)
    const select = `SELECT uuid FROM ${table} WHERE id = ?`
    return getSqliteConnection().prepare<[number], string>(select).pluck().get(id) ?? null
  })

/** By their uuids; null for those that are missing. */
export const findDocumentBranches = (
  uuids: readonly (string | null)[],
): readonly (number | null)[] =>
  uuids.map(uuid => {
    const select = 'SELECT id FROM document_branches WHERE uuid = ?'
    return getSqliteConnection().prepare<[string | null], number>(select).pluck().get(uuid) ?? null
  })

import { getSqliteConnection } from '@main/db/database'
import { entityTables } from '@main/db/entity-references'
import type { PageEntity } from '@shared/content/entity-path'

type EntityRef = { readonly type: PageEntity | 'project'; readonly id: number }

/** What rows are called in every version of the workspace; null for those that are missing. */
export const getEntityUuids = (refs: readonly EntityRef[]): readonly (string | null)[] =>
  refs.map(({ type, id }) => {
    const select = `SELECT uuid FROM ${entityTables.get(type)} WHERE id = ?`
    return getSqliteConnection().prepare<[number], string>(select).pluck().get(id) ?? null
  })

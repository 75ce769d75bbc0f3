import type { RowChange } from '@main/db/row-changes'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { isLinkSourceType } from '@shared/documents/link-source'
import { refreshMentionsSoon } from '../derived-data/refresh-mentions'
import { calendarChanges } from '../timeline/touch-calendar'

/** By table, the columns with the kind and the id of a document whose readable copy shows the row. */
const shownIn: Readonly<Record<string, readonly (readonly [kind: string, id: string])[]>> = {
  attributes: [['entity_type', 'entity_id']],
  relationships: [
    ['source_type', 'source_id'],
    ['target_type', 'target_id'],
  ],
}

const DOCUMENT_KINDS = { segments: 'segment', concepts: 'concept', notes: 'note' } as const

/** What follows a change of these rows in the ordinary way, and happens outside their transaction. */
export function followUndoneRows(changes: readonly RowChange[]): void {
  const projectIds = new Set<number>()
  for (const { table, rowId, before } of changes) {
    if (!before) continue
    if (table in DOCUMENT_KINDS) {
      const type = DOCUMENT_KINDS[table as keyof typeof DOCUMENT_KINDS]
      queueReadableBackupDocument({ type, id: rowId }, { isRenamed: true })
    }
    for (const [kind, id] of shownIn[table] ?? []) {
      const type = `${before[kind]}`
      if (isLinkSourceType(type)) queueReadableBackupDocument({ type, id: Number(before[id]) })
    }
    if (before.project_id) projectIds.add(Number(before.project_id))
  }
  for (const projectId of projectIds) calendarChanges.notify(projectId)
  refreshMentionsSoon()
}

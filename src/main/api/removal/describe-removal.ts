import { UNFINISHED } from '@main/db/live-rows'
import type { RowChange, StoredRow } from '@main/db/row-changes'
import { PREFILLED_VALUE } from '@shared/concepts/attribute-types'
import { REMOVABLE_KINDS, type RemovableKind, type Removed } from '@shared/removal/removal'
import { currentNoteLabel } from '../entity-links/current-note-labels'
import { findLabel } from '../label/label-records'
import { TRASH_KINDS } from '../trash/list-deleted-items'

type Source = {
  readonly table: string
  readonly nameOf?: (row: StoredRow) => unknown
  /** The column that names the row of the same table in which it lies. */
  readonly parent?: string
}

const byName = ({ name }: StoredRow) => name

const nameOfNote = ({ id, project_id, content }: StoredRow) =>
  currentNoteLabel(Number(project_id), { id: Number(id), content: content ? `${content}` : null })

/** With its value: others may have the same key. */
const nameOfAttribute = ({ key, value, attribute_type }: StoredRow) =>
  attribute_type === 'date' || value === PREFILLED_VALUE || !value ? key : `${key}: ${value}`

const sources: Readonly<Record<RemovableKind, Source>> = {
  project: { table: 'projects', nameOf: byName },
  folder: { table: 'folders', nameOf: byName, parent: 'parent_folder_id' },
  segment: { table: 'segments', nameOf: byName },
  type: { table: 'entity_types', nameOf: byName, parent: 'parent_type_id' },
  concept: { table: 'concepts', nameOf: byName },
  relationshipType: { table: 'relationship_types', nameOf: byName },
  label: { table: 'labels', nameOf: byName },
  map: { table: 'maps', nameOf: byName },
  manuscript: { table: 'manuscripts', nameOf: byName },
  image: { table: 'images', nameOf: byName },
  block: { table: 'project_blocks', nameOf: byName },
  link: { table: 'project_external_links', nameOf: ({ title }) => title },
  theme: { table: 'custom_themes', nameOf: byName },
  shelf: { table: 'shelves', nameOf: byName },
  series: { table: 'series', nameOf: byName },
  sharedDate: { table: 'linked_dates' },
  month: { table: 'months', nameOf: byName },
  weekday: { table: 'weekdays', nameOf: byName },
  era: { table: 'eras', nameOf: byName },
  season: { table: 'seasons', nameOf: byName },
  moon: { table: 'moons', nameOf: byName },
  specialDay: { table: 'intercalary_days', nameOf: byName },
  customDay: { table: 'days', nameOf: byName },
  leapDay: { table: 'month_leap_days', nameOf: byName },
  relationship: { table: 'relationships' },
  branch: { table: 'document_branches', nameOf: byName },
  attribute: { table: 'attributes', nameOf: nameOfAttribute },
  date: { table: 'concept_dates', nameOf: ({ label }) => label },
  note: { table: 'notes', nameOf: nameOfNote },
  alias: { table: 'concept_aliases', nameOf: byName },
  section: { table: 'manuscript_sections', nameOf: ({ title }) => title },
  entry: { table: 'manuscript_entries' },
  pin: { table: 'map_pins', nameOf: ({ label }) => label },
  placedImage: { table: 'library_canvas_images' },
  placedCard: { table: 'segment_graph_node_positions' },
  connection: { table: 'note_editor_anchors' },
  assignedLabel: {
    table: 'entity_labels_junction',
    nameOf: ({ label_id }) => findLabel(Number(label_id))?.name,
  },
}

/** Null when nothing went that a writer would miss. */
export function describeRemoval(changes: readonly RowChange[]): Removed | null {
  const kinds = REMOVABLE_KINDS.flatMap(kind => {
    const { table } = sources[kind]
    const rows = changes.filter(change => change.table === table && isGone(change))
    return rows.length > 0 ? [{ kind, rows }] : []
  })
  const [first, ...others] = kinds
  if (!first) return null
  const { kind, rows } = first
  const { table, nameOf, parent } = sources[kind]
  const ids = new Set(rows.map(({ rowId }) => rowId))
  const outermost = rows.filter(({ before }) => !parent || !ids.has(Number(before?.[parent])))
  const single = outermost.length === 1 ? outermost[0]?.before : null
  const isReplaced = changes.some(change => change.table === table && !change.before)
  const isInTrash = isTrashKind(kind) && rows.some(({ after }) => after)
  const time = rows[0]?.before?.deleted_at
  const isAlong = (kind: RemovableKind, { before, after }: RowChange) =>
    isTrashKind(kind) ? isInTrash || !after : wasThere(before, time)
  const along = others.map(({ kind, rows }) => ({
    kind,
    count: rows.filter(row => isAlong(kind, row)).length,
  }))
  const notes = others.find(({ kind }) => kind === 'note')?.rows ?? []
  return {
    kind,
    count: outermost.length,
    name: (single && nameOf?.(single)?.toString().trim()) || null,
    outcome: isReplaced ? 'replaced' : isInTrash ? 'trashed' : 'deleted',
    // a tag, or a note's place in a text, goes unsaid with what had it
    along: [{ kind, count: rows.length - outermost.length }, ...along].filter(
      each => each.count > 0 && !['connection', 'assignedLabel'].includes(each.kind),
    ),
    ids: Object.fromEntries(kinds.map(({ kind, rows }) => [kind, rows.map(row => row.rowId)])),
    notesInTrash: isInTrash ? 0 : notes.filter(({ after }) => after).length,
  }
}

const isTrashKind = (kind: string) => TRASH_KINDS.some(each => each === kind)

function isGone({ table, before, after }: RowChange): boolean {
  // the one branch that each document has
  if (!before || before.is_primary === 1) return false
  if (!after) return true
  if (table === 'projects') return before.archived !== UNFINISHED && after.archived === UNFINISHED
  return !before.deleted_at && Boolean(after.deleted_at)
}

/** What was deleted by itself before can't be missed now. */
const wasThere = (row: StoredRow | null, removalTime: StoredRow[string] | undefined) =>
  !row?.deleted_at || row.deleted_at === removalTime

/*
 * Turns a project's dates into chronology events and pins their labels. The rows are sorted by
 * stored date, then grouped so that members of one shared date form one event, and each member is
 * resolved and described as a source. The owners are loaded once for all events and looked up by
 * id. Pinning checks all attributes before it writes any.
 */
import { getDb, inTransaction } from '@main/db/database'
import { groupPairs } from '@shared/utils/group-pairs'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import {
  readProjectDates,
  requireAttribute,
  type StoredAttribute,
  storedDateOf,
} from './attribute-rows'
import { readDatedConcepts, readDatedSegments } from './dated-owners'
import { createDateResolver, type DateResolver, relativeFields } from './resolve-dates'
import { updateRows } from './write-rows'

/**
 * The dated events of a project, for the chronology. Attributes that share a date are one event; one
 * whose date can't be resolved is listed with an empty date.
 */
export function getProjectConceptDates(projectId: number) {
  // Sorted before grouping, because the first source of an event decides its date, concept and
  // type.
  const rows = inStoredOrder(readProjectDates(getDb(), projectId))
  const resolve = createDateResolver(getDb(), rows)
  // Names for the sources of relative dates. A source that isn't among these rows gets no label.
  const labels = new Map(
    rows.map(row => [row.attribute.id, `${row.ownerName} — ${row.attribute.key}`]),
  )
  const concepts = readDatedConcepts(rows)
  const segments = readDatedSegments(rows)
  // A row without a shared date is its own key, compared by identity, so it forms an event alone
  // even if another has the same day. Two rows of shared date 7 both get "linked:7".
  const events = groupPairs(rows.map(row => [row.shared ? `linked:${row.shared.id}` : row, row]))

  return [...events.values()].map(members => {
    const dateSources = members.map(member => toDateSource(member, resolve, labels))
    // Each owner is listed once, in the order of the sources, and an id without an entry in the
    // map is skipped.
    const ownersOf = <Owner>(kind: string, owners: ReadonlyMap<number, Owner>) => {
      const ids = dateSources.flatMap(source => (source.entityType === kind ? source.entityId : []))
      return [...new Set(ids)].flatMap(id => owners.get(id) ?? [])
    }
    const first = dateSources[0]!
    // Taken from the first source alone: if that belongs to a segment, concept and type are null
    // even when a later source belongs to a concept.
    const concept = first.entityType === 'concept' ? concepts.get(first.entityId) : undefined
    return {
      dateSources,
      date: first.date,
      concepts: ownersOf('concept', concepts),
      segments: ownersOf('segment', segments),
      concept: concept ? { id: concept.id, name: concept.name, type_id: concept.type_id } : null,
      type: concept?.type ?? null,
    }
  })
}

/** A pinned label stays shown on the chronology. */
export function setTimelineLabelPinned(attributeIds: readonly number[], pinned: boolean): void {
  inTransaction(transaction => {
    const dates = attributeIds.map(id => requireAttribute(transaction, id, 'date not found'))
    if (dates.some(({ attribute }) => attribute.attribute_type !== 'date')) {
      throw new Error('date not found')
    }
    const projectIds = new Set(dates.map(({ projectId }) => projectId))
    if (projectIds.size > 1) throw new Error('dates must belong to one project')
    updateRows(transaction, attributeIds, { timeline_label_pinned: pinned })
    // Runs once at most, given the check above, and not at all for an empty list.
    for (const projectId of projectIds) touchProjectInDatabase(projectId, transaction)
  })
}

function toDateSource(
  stored: StoredAttribute,
  resolve: DateResolver,
  labels: ReadonlyMap<number | null, string>,
) {
  const { id, key, color, position, entity_type, entity_id } = stored.attribute
  const { start_era_id, ...date } = resolve(stored).date
  // The source's id is taken out and goes out as a label instead. For an absolute date it is null,
  // which finds no label.
  const { relative_source_attribute_id, ...relative } = relativeFields(stored.expression)
  return {
    date: {
      id,
      label: key,
      ...date,
      era_id: start_era_id,
      duration_days: null,
      description: null,
      color,
      position,
      ...relative,
      relative_source_label: labels.get(relative_source_attribute_id) ?? null,
    },
    attributeId: id,
    entityType: entity_type,
    entityId: entity_id,
    label: key,
    labelPinned: stored.attribute.timeline_label_pinned,
  }
}

/** By the stored start, empty values first. A position only tells the attributes of one owner apart. */
function inStoredOrder(rows: readonly StoredAttribute[]): StoredAttribute[] {
  return rows
    .map(row => {
      const { start_year, start_month, start_day } = storedDateOf(row)
      const { position, id } = row.attribute
      // Compared from left to right until two ranks differ. The year 1200 without a month comes
      // before March 1200, since a missing month ranks lowest. Relative dates have no stored start
      // and so come first; the id settles what is left.
      const ranks = [start_year, start_month, start_day, position, id]
      return { row, ranks: ranks.map(rank => rank ?? Number.MIN_SAFE_INTEGER) }
    })
    .sort((a, b) => a.ranks.reduce((order, rank, index) => order || rank - b.ranks[index]!, 0))
    .map(({ row }) => row)
}

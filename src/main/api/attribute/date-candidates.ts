/*
 * Builds the lists of dates that a writer can pick from: those that a relative date may count
 * from, and those equal to a given date. The first kind goes through one mapping step that
 * resolves each date, adds the look of the owning concept and sorts by name; the version for one
 * attribute then sorts again by closeness. The second kind is matched in the database and split
 * into members of the same shared date and other dates.
 */
import { getDb } from '@main/db/database'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { NO_DATE, sameDate, TIME_FIELDS } from '@shared/concepts/attribute-dates'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { compareNames } from '@shared/utils/by-name'
import { and, eq, sql } from 'drizzle-orm'
import {
  isOfLiveOwnerIn,
  readAttribute,
  readAttributes,
  readProjectDates,
  requireAttribute,
  type StoredAttribute,
  storedDateOf,
} from './attribute-rows'
import { readDatedConcepts } from './dated-owners'
import { createDateResolver } from './resolve-dates'

/** The dates that a relative date may count from, by owner and key. */
export const getRelativeDateCandidatesByProject = (projectId: number) =>
  toCandidates(readProjectDates(getDb(), projectId))

function toCandidates(dates: readonly StoredAttribute[]) {
  const concepts = readDatedConcepts(dates)
  // One resolver serves the whole list and already knows its rows, so a source that is also in the
  // list isn't read again.
  const resolve = createDateResolver(getDb(), dates)
  return dates
    .map(stored => {
      const { id, key, entity_type, entity_id } = stored.attribute
      // The map holds concepts only, and a segment may have the same id as one of them, so the
      // kind is checked before the lookup.
      const concept = entity_type === 'concept' ? concepts.get(entity_id) : undefined
      // The date is the effective one, but has_end looks at the stored one: it is 1 only for an
      // absolute date with an end year. A relative date resolves to a single point and gets 0.
      return {
        id,
        key,
        entity_name: stored.ownerName,
        entity_type,
        entity_id,
        icon: concept?.icon ?? null,
        type_icon: concept?.type?.icon ?? null,
        type_color: resolveConceptColor(concept?.color, concept?.type?.color),
        inherited_type_color: concept?.type?.color ?? null,
        date: resolve(stored).date,
        has_end: Number(!stored.expression && storedDateOf(stored).end_year !== null),
      }
    })
    .sort(
      (a, b) =>
        compareNames(a.entity_name, b.entity_name) || compareNames(a.key, b.key) || a.id - b.id,
    )
}

/**
 * The same for one attribute: its owner's dates first, then those of its owner's kind. The date that it counts from is
 * among them, also while that one's owner is in the trash.
 */
export function getRelativeDateCandidates(attributeId: number) {
  const { attribute, expression, projectId } = requireAttribute(getDb(), attributeId)
  const anchor = expression && readAttribute(getDb(), expression.source_attribute_id)
  const dates = readProjectDates(getDb(), projectId)
  // Added only if its owner isn't live, as the project's dates are relied on to hold a live one.
  if (anchor && !anchor.isOwnerLive) dates.push(anchor)
  // Ranks 0 to 2. For an attribute of concept 5, a date of concept 5 gets 0, one of concept 8 gets
  // 1 and one of segment 5 gets 2.
  const distance = (other: Pick<typeof attribute, 'entity_type' | 'entity_id'>) =>
    other.entity_type !== attribute.entity_type
      ? 2
      : Number(other.entity_id !== attribute.entity_id)
  // Sorting is stable, so dates at the same distance keep the order by name.
  return toCandidates(dates).sort((a, b) => distance(a) - distance(b))
}

/** Who shares this attribute's date already, and who else has an equal one. */
export function getLinkedDateCandidates(attributeId: number) {
  const own = readAttribute(getDb(), attributeId)
  // Whatever can't be linked gets empty lists, not an error.
  if (own?.attribute.attribute_type !== 'date' || own.expression || !own.isOwnerLive) {
    return { candidates: [], linkedMembers: [] }
  }
  const equals = readEqualDates(own).filter(({ attribute }) => attribute.id !== attributeId)
  // The null check matters: without it, two dates that aren't shared would compare undefined with
  // undefined and count as members.
  const isMember = ({ shared }: StoredAttribute) => shared !== null && shared.id === own.shared?.id
  // An empty date equals each other empty date, which says nothing, so it gets no candidates. Its
  // members are still listed.
  const others = sameDate(storedDateOf(own), NO_DATE) ? [] : equals.filter(row => !isMember(row))
  // A shared date is offered once, through its first row. If A and B share date 7 and C stands
  // alone, A and C remain.
  const isFirstOfItsDate = (row: StoredAttribute) =>
    !row.shared || row === others.find(({ shared }) => shared?.id === row.shared?.id)
  return {
    candidates: others.filter(isFirstOfItsDate).map(toMatch),
    linkedMembers: equals.filter(isMember).map(toMatch),
  }
}

/** Compared in the database: every date row on a page asks this. */
function readEqualDates(own: StoredAttribute): StoredAttribute[] {
  const date = storedDateOf(own)
  // The shared value goes before the attribute's own. Linking empties the own columns, so the two
  // don't mix. IS is needed because = gives no match between two nulls, such as two dates without
  // a month.
  const isEqual = TIME_FIELDS.map(
    field => sql`coalesce(${linkedDatesTable[field]}, ${attributesTable[field]}) IS ${date[field]}`,
  )
  const isDate = eq(attributesTable.attribute_type, 'date')
  return readAttributes(getDb(), and(isDate, ...isEqual, isOfLiveOwnerIn(own.projectId))).filter(
    ({ expression }) => !expression,
  )
}

const toMatch = ({ attribute, ownerName }: StoredAttribute) => ({
  attributeId: attribute.id,
  entityName: ownerName,
  entityType: attribute.entity_type,
  entityId: attribute.entity_id,
  key: attribute.key,
  linkedDateId: attribute.linked_date_id,
})

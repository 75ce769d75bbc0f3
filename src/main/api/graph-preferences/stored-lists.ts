/*
 * Turns parsed JSON of unknown shape into filters, groups and hostilities of the graph. Small
 * helpers replace a value of the wrong type by an empty record, an empty list or a given fallback,
 * and the exported functions build complete objects from them. Entries of a group list are
 * repaired, while a hostility without both group ids is dropped.
 */
import { randomUUID } from 'node:crypto'
import {
  DEFAULT_GRAPH_GROUP_COLOR,
  DEFAULT_GRAPH_GROUP_FORCES,
  GRAPH_MATCHER_KEYS,
  type GraphFilters,
  type GraphGroup,
  type GraphGroupForces,
  type GraphGroupHostility,
  splitGraphQuery,
} from '@shared/planning/graph-preferences'
import { isRecord } from '@shared/utils/is-record'

/** Readers of the JSON columns. Stored content never fails a read: what does not fit gets a default. */

const fieldsOf = (value: unknown) => (isRecord(value) ? value : {})
/**
 * Anything but an array counts as empty, so the callers can map without a check.
 */
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const textOr = (value: unknown, fallback: string) => (typeof value === 'string' ? value : fallback)
/**
 * The type is tested, not the truth of the value, so a stored 0 is kept.
 */
const numberOr = (value: unknown, fallback: number) =>
  typeof value === 'number' ? value : fallback

/**
 * Non-strings become empty text and fall out with the blanks: `[' a ', 3, '']` gives `['a']`.
 * Duplicates stay.
 */
const normalizeStringArray = (value: unknown) =>
  listOf(value)
    .map(item => textOr(item, '').trim())
    .filter(Boolean)

export function normalizeFilters(value: unknown): GraphFilters {
  const stored = fieldsOf(value)
  return {
    query: textOr(stored.query, ''),
    types: normalizeStringArray(stored.types),
    relationshipTypes: normalizeStringArray(stored.relationshipTypes),
    tags: normalizeStringArray(stored.tags),
    concepts: normalizeStringArray(stored.concepts),
    showOrphans: stored.showOrphans !== false,
  }
}

export const normalizeGroups = (value: unknown) => listOf(value).map(normalizeGroup)

/**
 * There is no sensible default for an end of the pair, so `flatMap` removes the entry; a missing
 * strength or distance is filled in.
 */
export function normalizeHostilities(value: unknown): GraphGroupHostility[] {
  return listOf(value).flatMap(item => {
    const { sourceGroupId, targetGroupId, strength, distance } = fieldsOf(item)
    if (typeof sourceGroupId !== 'string' || typeof targetGroupId !== 'string') return []
    return {
      sourceGroupId,
      targetGroupId,
      strength: numberOr(strength, 1),
      distance: numberOr(distance, 220),
    }
  })
}

/**
 * Fills a group from its own fields first, then from its query, then from the defaults.
 */
function normalizeGroup(value: unknown): GraphGroup {
  const stored = fieldsOf(value)
  const query = textOr(stored.query, '')
  const parsed = splitGraphQuery(query)
  // Without a key, the query gives no matcher value.
  const parsedValue = parsed.key === null ? '' : parsed.value
  // A stored value of blanks only yields to the one from the query; any other is kept untrimmed.
  const storedValue = textOr(stored.matcherValue, '')
  // Returns the key only if it is in the list, so an unknown one falls through to the next choice,
  // at last to 'type'.
  const knownKey = (key: unknown) => GRAPH_MATCHER_KEYS.find(known => known === key)
  return {
    id: textOr(stored.id, `group-${randomUUID()}`),
    name: textOr(stored.name, 'New group'),
    color: textOr(stored.color, DEFAULT_GRAPH_GROUP_COLOR),
    matcherKey: knownKey(stored.matcherKey) ?? knownKey(parsed.key) ?? 'type',
    matcherValue: storedValue.trim() ? storedValue : parsedValue,
    query,
    forces: normalizeForces(fieldsOf(stored.forces)),
  }
}

function normalizeForces(stored: Record<string, unknown>): GraphGroupForces {
  // The defaults set the names: a force missing from the store is added, and a stored name they
  // lack is left out.
  const defaults = Object.entries(DEFAULT_GRAPH_GROUP_FORCES)
  const forces = defaults.map(([name, fallback]) => [name, numberOr(stored[name], fallback)])
  return Object.fromEntries(forces)
}

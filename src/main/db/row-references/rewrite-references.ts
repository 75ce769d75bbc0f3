/*
 * Copies a row and points its references elsewhere, by the rules it is given. Columns that hold
 * nothing but an id come first: known names, declared foreign keys, pairs of type and id, and
 * months. A second pass goes over the texts, where the column's name decides whether one is read
 * as a key, a list of ids, JSON or a possible image address.
 */
import { withRelationshipType } from '@shared/concepts/relationship-group-key'
import { isLooseNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'
import { entityTables } from '../entity-references'
import {
  holdsJson,
  monthColumns,
  plainReferences,
  polymorphicPairs,
  type ReferringTable,
} from './references'
import { type RewriteRules, rewriteEntityKey, rewriteJsonText } from './rewrite-json'

/** A row as the database holds it. */
export type PlainRow = Readonly<Record<string, string | number | null | Uint8Array>>

/** The row with every reference rewritten: in a column of its own, inside a text, as part of a key. */
export function rewriteReferences(
  table: ReferringTable,
  source: PlainRow,
  rules: RewriteRules,
): PlainRow {
  const row: Record<string, PlainRow[string]> = { ...source }
  const pointInto = (column: string, into: string | undefined) => {
    // Read from the source, not from the copy: a column may be both a known name and a foreign
    // key, and an id 5 that became 12 must not be looked up again as 12.
    const id = source[column]
    if (id !== null && id !== undefined) row[column] = rules.remapId(into, id)
  }
  for (const [column, into] of plainReferences) pointInto(column, into)
  for (const foreignKey of table.foreignKeys) pointInto(foreignKey.column, foreignKey.table)
  for (const [type, id] of polymorphicPairs) pointInto(id, entityTables.get(String(source[type])))
  const monthColumn = monthColumns[table.name]
  if (monthColumn) pointInto(monthColumn, 'months')
  for (const [column, text] of Object.entries(row)) {
    if (typeof text === 'string') row[column] = rewriteText(table, column, text, rules)
  }
  return row
}

function rewriteText(
  { name: table }: ReferringTable,
  column: string,
  text: string,
  rules: RewriteRules,
): string {
  if (column === 'node_key') return rewriteEntityKey(text, rules.remapId)
  if (column === 'group_key') {
    return withRelationshipType(text, id => Number(rules.remapId('relationship_types', id)))
  }
  if (column === 'visible_tag_ids_json') return rewriteIdList(text, 'labels', rules)
  if (column === 'filters_json') return rewriteJsonText(rewriteConceptFilter(text, rules), rules)
  // A JSON column may hold plain text too. Only what opens with a bracket or brace is parsed; the
  // rest goes to the image rule whole.
  return holdsJson(table, column) && /^\s*[[{]/.test(text)
    ? rewriteJsonText(text, rules)
    : rules.copyImageUrl(text)
}

function rewriteIdList(text: string, table: string, { remapId }: RewriteRules): string {
  const ids = parseJson(text)
  return Array.isArray(ids) ? JSON.stringify(ids.map(id => remapId(table, id))) : text
}

/** The graph's filter names its concepts by id, as texts. */
function rewriteConceptFilter(text: string, { remapId }: RewriteRules): string {
  const filters = parseJson(text)
  if (!isLooseNode(filters) || !Array.isArray(filters.concepts)) return text
  // A new id may be a number: 7 that becomes 31 is stored as the text "31".
  const concepts = filters.concepts.map(id => String(remapId('concepts', id)))
  return JSON.stringify({ ...filters, concepts })
}

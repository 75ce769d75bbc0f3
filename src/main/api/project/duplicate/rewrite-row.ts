/*
 * Turns a row of the source into the row of its copy. The identity and the id columns are
 * exchanged first, then each text column is rewritten by the rule for its format, and the content
 * hash is taken last. All mapping goes through the given rules, which return an unknown id or URL
 * unchanged, so references to shared things survive.
 */
import { entityTables } from '@main/db/entity-references'
import { hashString } from '@main/utils/hash'
import { withRelationshipType } from '@shared/concepts/relationship-group-key'
import { isLooseNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'
import { uuidV7 } from '@shared/utils/uuid-v7'
import {
  type CopiedTable,
  holdsJson,
  monthColumns,
  plainReferences,
  polymorphicPairs,
} from './copied-tables'
import { type RewriteRules, rewriteEntityKey, rewriteJsonText } from './rewrite-json'

/** A row as the database holds it. */
export type PlainRow = Readonly<Record<string, string | number | null | Uint8Array>>

/** The row of the copy: the same but for identity, and for every reference into the source. */
export function rewriteRow(table: CopiedTable, source: PlainRow, rules: RewriteRules): PlainRow {
  const { remapId } = rules
  const row: Record<string, PlainRow[string]> = { ...source }
  // Reads the id from `source` and writes to `row`, so a column reached by more than one of the
  // loops below is mapped from its original value each time. Null and absent columns stay as they
  // are.
  const pointInto = (column: string, into: string | undefined) => {
    const id = source[column]
    if (id !== null && id !== undefined) row[column] = remapId(into, id)
  }
  if (table.columns.includes('uuid')) row.uuid = uuidV7()
  if (table.hasId) pointInto('id', table.name)
  for (const [column, into] of plainReferences) pointInto(column, into)
  for (const foreignKey of table.foreignKeys) pointInto(foreignKey.column, foreignKey.table)
  // Here the table depends on the row: the type column names it. For a type without a table, the
  // id is kept.
  for (const [type, id] of polymorphicPairs) pointInto(id, entityTables.get(String(source[type])))
  const monthColumn = monthColumns[table.name]
  if (monthColumn) pointInto(monthColumn, 'months')
  for (const column of table.columns) {
    const text = row[column]
    if (typeof text === 'string') row[column] = rewriteText(table, column, text, rules)
  }
  // Has to follow the loop above, since the hash must fit the text with its new ids.
  if (source.content_hash && typeof row.description === 'string') {
    row.content_hash = hashString(row.description)
  }
  return row
}

function rewriteText(
  { name: table }: CopiedTable,
  column: string,
  text: string,
  rules: RewriteRules,
): string {
  // Columns with a format of their own come before the general JSON case. If segment 12 becomes
  // 57, `segment:12` turns into `segment:57`.
  if (column === 'node_key') return rewriteEntityKey(text, rules.remapId)
  if (column === 'group_key') {
    return withRelationshipType(text, id => Number(rules.remapId('relationship_types', id)))
  }
  if (column === 'visible_tag_ids_json') return rewriteIdList(text, 'labels', rules)
  // The first pass maps the listed concepts, which the general one would leave alone as plain
  // texts. The second handles the other references, and does not map the concepts again.
  if (column === 'filters_json') return rewriteJsonText(rewriteConceptFilter(text, rules), rules)
  // A text that is not JSON can still be an image URL; anything else passes through unchanged.
  return holdsJson(table, column) && /^\s*[[{]/.test(text)
    ? rewriteJsonText(text, rules)
    : rules.copyImageUrl(text)
}

function rewriteIdList(text: string, table: string, { remapId }: RewriteRules): string {
  const ids = parseJson(text)
  // With label 3 copied as 41 and 5 not copied, `[3,5]` becomes `[41,5]`. Text that is not a list
  // is kept.
  return Array.isArray(ids) ? JSON.stringify(ids.map(id => remapId(table, id))) : text
}

/** The graph's filter names its concepts by id, as texts. */
function rewriteConceptFilter(text: string, { remapId }: RewriteRules): string {
  const filters = parseJson(text)
  if (!isLooseNode(filters) || !Array.isArray(filters.concepts)) return text
  // Mapped ids come back as numbers, so they are turned into texts again, the form the filter
  // uses.
  const concepts = filters.concepts.map(id => String(remapId('concepts', id)))
  return JSON.stringify({ ...filters, concepts })
}

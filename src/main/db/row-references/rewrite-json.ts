import { isLooseNode, type LooseNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'
import { entityTables, idMembers, parseEntityAddress } from '../entity-references'
import { plainReferences } from './references'

/** A map keeps the looks of its pins under the ids of the concepts and notes that they stand for. */
const idKeyedMembers: Readonly<Record<string, string>> = { concepts: 'concepts', notes: 'notes' }

/** The new id for a row of this table. */
export type RemapId = <Value>(table: string | undefined, id: Value) => Value | number

export type RewriteRules = {
  readonly remapId: RemapId
  readonly copyImageUrl: (url: string) => string
}

/** Texts without any of these hold nothing that refers to something, and are left alone. */
const mayRefer = /id"|uploaded-image:|"href"|"\d+":/i

/** A JSON text with every reference and picture address rewritten. */
export function rewriteJsonText(text: string, rules: RewriteRules): string {
  if (!mayRefer.test(text)) return text
  const value = parseJson(text)
  return value === undefined ? text : JSON.stringify(rewriteValue(value, rules))
}

/** `key` is the member that the value stands under, also for the elements of a list. */
function rewriteValue(
  value: unknown,
  rules: RewriteRules,
  key = '',
  holder: LooseNode = {},
): unknown {
  if (Array.isArray(value)) return value.map(each => rewriteValue(each, rules, key, holder))
  if (isLooseNode(value)) {
    const keyTable = Object.hasOwn(idKeyedMembers, key) ? idKeyedMembers[key] : undefined
    return Object.fromEntries(
      Object.entries(value).map(([member, each]) => [
        rules.remapId(keyTable, member),
        rewriteValue(each, rules, member, value),
      ]),
    )
  }
  if (value === null) return value
  if (key === 'entityId') {
    return rules.remapId(entityTables.get(String(holder.entityType ?? holder.kind)), value)
  }
  const table = idMembers.get(key) ?? plainReferences.get(key)
  if (table) return sameType(value, rules.remapId(table, value))
  if (typeof value !== 'string') return value
  if (key === 'href') return rewriteAddress(value, rules)
  return key === 'id' ? rewriteEntityKey(value, rules.remapId) : rules.copyImageUrl(value)
}

/** An entity named in one word, as in "segment:12". */
export function rewriteEntityKey(name: string, remapId: RemapId): string {
  const [, kind = '', id] = /^([a-z_]+):(\d+)$/.exec(name) ?? []
  const table = entityTables.get(kind)
  return table ? `${kind}:${remapId(table, id)}` : name
}

function rewriteAddress(href: string, { remapId, copyImageUrl }: RewriteRules): string {
  const address = parseEntityAddress(href)
  if (!address) return copyImageUrl(href)
  return `/${address.folder}/${remapId(address.table, address.id)}`
}

/** An id that stood as text stays one. */
function sameType(former: unknown, id: unknown): unknown {
  return typeof former === 'string' ? String(id) : id
}

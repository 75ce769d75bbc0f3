import { isLooseNode, type LooseNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'
import { entityTables, plainReferences } from './copied-tables'
import type { RemapId } from './new-ids'

/** Members whose value is an id, and the table it belongs to. */
const idMembers: Readonly<Record<string, string>> = {
  conceptId: 'concepts',
  speakerConceptId: 'concepts',
  segmentId: 'segments',
  folderId: 'folders',
  imageId: 'images',
  noteId: 'notes',
  anchorId: 'note_editor_anchors',
  manuscriptId: 'manuscripts',
  aliasId: 'concept_aliases',
  typeId: 'entity_types',
  labelId: 'labels',
  'data-external-link-id': 'project_external_links',
  ...plainReferences,
}

/** A map keeps the looks of its pins under the ids of the concepts and notes that they stand for. */
const idKeyedMembers: Readonly<Record<string, string>> = { concepts: 'concepts', notes: 'notes' }

/** The folders of entity addresses, as in "/segments/12". Old documents say "chapters". */
const addressTables: Readonly<Record<string, string>> = {
  concepts: 'concepts',
  segments: 'segments',
  chapters: 'segments',
  notes: 'notes',
  images: 'images',
  folders: 'folders',
  maps: 'maps',
  manuscripts: 'manuscripts',
}

export type RewriteRules = {
  readonly remapId: RemapId
  readonly copyImageUrl: (url: string) => string
}

/** Texts without any of these hold nothing that refers to something, and are left alone. */
const mayRefer = /id"|uploaded-image:|"href"|"\d+":/i

/** A JSON text in which every reference into the source leads into the copy. */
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
    return rules.remapId(entityTables[String(holder.entityType ?? holder.kind)], value)
  }
  const table = Object.hasOwn(idMembers, key) ? idMembers[key] : undefined
  if (table) return sameType(value, rules.remapId(table, value))
  if (typeof value !== 'string') return value
  if (key === 'href') return rewriteAddress(value, rules)
  return key === 'id' ? rewriteEntityKey(value, rules.remapId) : rules.copyImageUrl(value)
}

/** An entity named in one word, as in "segment:12". */
export function rewriteEntityKey(name: string, remapId: RemapId): string {
  const [, kind = '', id] = /^([a-z_]+):(\d+)$/.exec(name) ?? []
  const table = Object.hasOwn(entityTables, kind) ? entityTables[kind] : undefined
  return table ? `${kind}:${remapId(table, id)}` : name
}

function rewriteAddress(href: string, { remapId, copyImageUrl }: RewriteRules): string {
  const [, folder = '', id] = /^\/([a-z]+)\/(\d+)$/.exec(href) ?? []
  const table = Object.hasOwn(addressTables, folder) ? addressTables[folder] : undefined
  return table ? `/${folder}/${remapId(table, id)}` : copyImageUrl(href)
}

/** An id that stood as text stays one. */
function sameType(former: unknown, id: unknown): unknown {
  return typeof former === 'string' ? String(id) : id
}

/** The words by which rows and documents name an entity, and the table each means. */
export const entityTables: ReadonlyMap<string, string> = new Map([
  ['project', 'projects'],
  ['concept', 'concepts'],
  ['segment', 'segments'],
  ['folder', 'folders'],
  ['note', 'notes'],
  ['task', 'notes'],
  ['image', 'images'],
  ['map', 'maps'],
  ['manuscript', 'manuscripts'],
  ['manuscript_entry', 'manuscript_entries'],
  ['type', 'entity_types'],
  ['relationship', 'relationships'],
  ['block', 'project_blocks'],
])

/** Members of documents whose value is an id, and the table it belongs to. */
export const idMembers: ReadonlyMap<string, string> = new Map([
  ['conceptId', 'concepts'],
  ['speakerConceptId', 'concepts'],
  ['segmentId', 'segments'],
  ['folderId', 'folders'],
  ['imageId', 'images'],
  ['noteId', 'notes'],
  ['anchorId', 'note_editor_anchors'],
  ['manuscriptId', 'manuscripts'],
  ['aliasId', 'concept_aliases'],
  ['typeId', 'entity_types'],
  ['labelId', 'labels'],
  ['data-external-link-id', 'project_external_links'],
])

/** The folders of entity addresses. Old documents say "chapters". */
const addressTables: ReadonlyMap<string, string> = new Map([
  ['concepts', 'concepts'],
  ['segments', 'segments'],
  ['chapters', 'segments'],
  ['notes', 'notes'],
  ['images', 'images'],
  ['folders', 'folders'],
  ['maps', 'maps'],
  ['manuscripts', 'manuscripts'],
])

/** The entity that an address like "/segments/12" leads to. */
export function parseEntityAddress(href: string) {
  const [, folder = '', id = ''] = /^\/([a-z]+)\/(\d+)$/.exec(href) ?? []
  const table = addressTables.get(folder)
  return table ? { folder, table, id } : null
}

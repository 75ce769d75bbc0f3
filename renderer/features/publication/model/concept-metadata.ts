/*
 * Reads a concept's type and relationships through `window.api` and puts them in a form ready for
 * export. The three requests run side by side, and if one fails the whole call rejects.
 */
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { compareNames } from '@shared/utils/by-name'
import type { ConceptMetadata, ConceptRelationshipRow } from './export-document'

/** What an exported concept says of itself beside its text. */
export async function readConceptMetadata(concept: ConceptRecord): Promise<ConceptMetadata> {
  const [conceptTypes, relationshipTypes, relationships] = await Promise.all([
    window.api.getConceptTypesByProject(concept.project_id),
    window.api.getRelationshipTypesByProject(concept.project_id),
    window.api.getEntityRelationships('concept', concept.id),
  ])
  const rows = relationships.map(({ source, target, type_id, notes }): ConceptRelationshipRow => {
    const type = relationshipTypes.find(({ id }) => id === type_id)
    // Ids are compared together with the type, since an entity of another type may have the same
    // number. A concept related to itself counts as outgoing.
    const isOutgoing = source.type === 'concept' && source.id === concept.id
    const other = isOutgoing ? target : source
    // `||` passes over empty strings as well as absent values, so a blank label for one direction
    // falls back to the type's name.
    return {
      direction: isOutgoing ? 'Outgoing' : 'Incoming',
      label: (isOutgoing ? type?.source_label : type?.target_label) || type?.name || 'Related to',
      conceptName: other.name || `Concept #${other.id}`,
      typeName: type?.name || 'Relationship',
      notes,
    }
  })
  // "Incoming" sorts before "Outgoing", and names decide within each.
  return {
    conceptTypeName: conceptTypes.find(({ id }) => id === concept.type_id)?.name,
    wordCount: concept.word_count,
    updatedAt: concept.updated_at,
    relationships: rows.sort(
      (a, b) =>
        a.direction.localeCompare(b.direction) || compareNames(a.conceptName, b.conceptName),
    ),
  }
}

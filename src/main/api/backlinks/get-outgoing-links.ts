/*
 * Lists what one document links to by combining two sources: the links between entities of the
 * project, and the uses of web addresses. Both are brought to the same shape, with null in the
 * fields that don't apply, and concatenated without further sorting. Entity links need a second
 * step that looks up their targets, whereas a web address gets its details through a join.
 */
import { getDb } from '@main/db/database'
import {
  entityLinksTable,
  externalLinkOccurrencesTable,
  projectExternalLinksTable,
} from '@shared/db/schemas/search'
import { and, eq, sql } from 'drizzle-orm'
import {
  type LinkedEntity,
  readLinkedConcepts,
  readLinkedImages,
  readLinkedNotes,
  readLinkedSegments,
} from './linked-entities'

export type OutgoingLink = {
  readonly targetType: 'concept' | 'segment' | 'note' | 'image' | 'external'
  /**
   * For an external link this is the id of its row in `projectExternalLinksTable`.
   */
  readonly targetId: number
  readonly targetName: string
  readonly targetIcon: string | null
  readonly targetTypeColor: string | null
  readonly targetInheritedTypeColor: string | null
  /** Address and host of an external link. */
  readonly targetUrl: string | null
  readonly targetDomain: string | null
  readonly context: string
  readonly occurrenceCount: number
}

/**
 * Passed on when a note is named as a target; `getBacklinks` sets no such limit for its sources.
 */
const NOTE_LABEL_LENGTH = 50

/** Everything a document links to: first in the project, then on the web. */
export function getOutgoingLinks(
  projectId: number,
  sourceType: string,
  sourceId: number,
  excludedType?: string | null,
  excludedId?: number | null,
): OutgoingLink[] {
  // Both type and id must match. If they are left out or null, no link equals them and nothing is
  // excluded. Web addresses aren't put to this test at all.
  const isExcluded = (link: { readonly target_type: string; readonly target_id: number }) =>
    link.target_type === excludedType && link.target_id === excludedId
  return [
    ...readEntityLinks(projectId, sourceType, sourceId, link => !isExcluded(link)),
    ...readExternalLinks(projectId, sourceType, sourceId),
  ]
}

function readEntityLinks(
  projectId: number,
  sourceType: string,
  sourceId: number,
  isWanted: (link: typeof entityLinksTable.$inferSelect) => boolean,
): OutgoingLink[] {
  // The type arrives as a plain string, so it is compared through `sql`; an unknown kind simply
  // matches no rows. The exclusion is applied before the targets are looked up, so an unwanted
  // target isn't read.
  const links = getDb()
    .select()
    .from(entityLinksTable)
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        sql`${entityLinksTable.source_type} = ${sourceType}`,
        eq(entityLinksTable.source_id, sourceId),
      ),
    )
    .all()
    .filter(isWanted)
  const idsOf = (type: string) =>
    links.filter(link => link.target_type === type).map(link => link.target_id)
  const targets = {
    concept: readLinkedConcepts(projectId, idsOf('concept')),
    segment: readLinkedSegments(projectId, idsOf('segment')),
    note: readLinkedNotes(projectId, idsOf('note'), NOTE_LABEL_LENGTH),
    image: readLinkedImages(projectId, idsOf('image')),
  }
  return links.flatMap(link => {
    // No entry means that the target was not among those read, as with a deleted image, and the
    // link is dropped.
    const target: LinkedEntity | undefined = targets[link.target_type]?.get(link.target_id)
    if (!target) return []
    return {
      targetType: link.target_type,
      targetId: link.target_id,
      targetName: target.name,
      targetIcon: target.icon,
      // A segment has a colour only where it is the source of a link.
      targetTypeColor: link.target_type === 'segment' ? null : target.typeColor,
      targetInheritedTypeColor: target.inheritedTypeColor,
      targetUrl: null,
      targetDomain: null,
      context: link.context ?? '',
      occurrenceCount: link.occurrence_count || 1,
    }
  })
}

function readExternalLinks(
  projectId: number,
  sourceType: string,
  sourceId: number,
): OutgoingLink[] {
  // The name is the title if there is one, else the domain, else the full address; `||` passes
  // over empty strings as well as null. A link with the title 'see' on a.test is therefore called
  // 'see'.
  return getDb()
    .select({ link: projectExternalLinksTable, use: externalLinkOccurrencesTable })
    .from(externalLinkOccurrencesTable)
    .innerJoin(
      projectExternalLinksTable,
      eq(projectExternalLinksTable.id, externalLinkOccurrencesTable.external_link_id),
    )
    .where(
      and(
        eq(externalLinkOccurrencesTable.project_id, projectId),
        sql`${externalLinkOccurrencesTable.source_type} = ${sourceType}`,
        eq(externalLinkOccurrencesTable.source_id, sourceId),
      ),
    )
    .all()
    .map(({ link, use }) => ({
      targetType: 'external',
      targetId: link.id,
      targetName: link.title || link.domain || link.url,
      targetIcon: null,
      targetTypeColor: null,
      targetInheritedTypeColor: null,
      targetUrl: link.url,
      targetDomain: link.domain,
      context: use.context,
      occurrenceCount: use.occurrence_count || 1,
    }))
}

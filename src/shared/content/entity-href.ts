import { entityPath, parseEntityPath } from './entity-path'
import type { DocumentKind } from './rich-content'

export type ParsedEntityHref = {
  readonly entityType: DocumentKind
  readonly entityId: number
  readonly href: string
}

export const buildEntityHref = (entityType: string, id: number) =>
  entityPath(entityType === 'concept' ? 'concept' : 'segment', id)

export function parseEntityHref(href: string): ParsedEntityHref | null {
  // segments were once called chapters, and older documents still say so
  const entity = parseEntityPath(href.replace(/^\/chapters\//, '/segments/'))
  if (entity?.type !== 'segment' && entity?.type !== 'concept') return null
  return { entityType: entity.type, entityId: entity.id, href: entityPath(entity.type, entity.id) }
}

/** A path to one of the program's own pages, which leads nowhere outside it. */
export const isProgramPath = (href: unknown) =>
  typeof href === 'string' && /^\/(?:concepts|segments|chapters|folders|notes)\/\d+$/.test(href)

import type { DocumentKind } from './rich-content'

export type ParsedEntityHref = {
  readonly entityType: DocumentKind
  readonly entityId: number
  readonly href: string
}

/** Segments were once called chapters, and older documents still say so. */
const HREF_PATTERNS: readonly (readonly [RegExp, DocumentKind])[] = [
  [/^\/concepts\/(\d+)$/, 'concept'],
  [/^\/segments\/(\d+)$/, 'segment'],
  [/^\/chapters\/(\d+)$/, 'segment'],
]

export function buildEntityHref(entityType: string, id: number): string {
  return entityType === 'concept' ? `/concepts/${id}` : `/segments/${id}`
}

export function parseEntityHref(href: string): ParsedEntityHref | null {
  for (const [pattern, entityType] of HREF_PATTERNS) {
    const digits = pattern.exec(href)?.[1]
    if (digits === undefined) continue
    const entityId = Number(digits)
    return { entityType, entityId, href: buildEntityHref(entityType, entityId) }
  }
  return null
}

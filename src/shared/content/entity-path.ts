import type { DocumentKind } from './rich-content'

/** What has a page of its own. */
export type PageEntity = DocumentKind | 'folder' | 'manuscript'

/** The path of an entity's page. Stored links hold these paths too, so they must not change. */
export const entityPath = (type: PageEntity, id: number) => `/${type}s/${id}`

export function parseEntityPath(path: string): { type: PageEntity; id: number } | null {
  const [, type, id] = /^\/(segment|concept|folder|manuscript)s\/(\d+)$/.exec(path) ?? []
  return type ? { type: type as PageEntity, id: Number(id) } : null
}

/** Whether the page holds a text that the writer can type into. */
export function isDocumentPath(path: string): boolean {
  const type = parseEntityPath(path)?.type
  return type === 'segment' || type === 'concept'
}

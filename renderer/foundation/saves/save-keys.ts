import type { DocumentKind } from '@shared/content/rich-content'

export type DocumentSaveTarget = {
  readonly projectId: number
  readonly type: DocumentKind
  readonly id: number
  /** Null for the primary one. */
  readonly branchId: number | null
}

const documentKeyPattern = /^(\d+):(segment|concept):(\d+)(?::branch:(\d+))?$/

/** Names the document that one editor shows. Each branch but the primary is a document of its own. */
export function editorSaveKey(
  projectId: number | null,
  type: DocumentKind,
  id: number,
  branchId?: number | null,
): string {
  const key = `${projectId ?? 0}:${type}:${id}`
  return branchId == null ? key : `${key}:branch:${branchId}`
}

export const noteSaveKey = (noteId: number) => `note:${noteId}`

export const mapSaveKey = (mapId: number) => `map:${mapId}`

export const folderSaveKey = (folderId: number) => `folder:${folderId}`

/** The folder behind a key of `folderSaveKey`. */
export function parseFolderSaveKey(key: string): number | undefined {
  const id = /^folder:(\d+)$/.exec(key)?.[1]
  return id === undefined ? undefined : Number(id)
}

/** The document behind a key of `editorSaveKey`; nothing for notes and all else. */
export function parseEditorSaveKey(key: string): DocumentSaveTarget | undefined {
  const [, projectId, type, id, branchId] = documentKeyPattern.exec(key) ?? []
  if (!type) return undefined
  return {
    projectId: Number(projectId),
    type: type as DocumentKind,
    id: Number(id),
    branchId: branchId ? Number(branchId) : null,
  }
}

import type { DragEndEvent } from '@dnd-kit/core'
import type { FileTreeRow } from './file-tree-context'
import type { FileTreeMove, FileTreeTarget } from './move-file-or-folder'

/** The id at the end of a row's drag identifier. */
export function parseDragItemId(identifier: string | number): number | undefined {
  const digits = /\d+$/.exec(String(identifier))?.[0]
  return digits === undefined ? undefined : Number(digits)
}

/** What a drop in the file tree asks for; nothing when it means no move. */
export function readFileTreeDrop({
  active,
  over,
}: Pick<DragEndEvent, 'active' | 'over'>): FileTreeMove | undefined {
  if (!over || over.id === active.id) return undefined
  const id = parseDragItemId(active.id)
  const type: unknown = active.data.current?.type
  const to = readTarget(over)
  if (id === undefined || !to || (type !== 'folder' && type !== 'segment')) return undefined
  return { from: { type, id }, to }
}

function readTarget({ id, data }: NonNullable<DragEndEvent['over']>): FileTreeTarget | undefined {
  const { type, kind, parentFolderId = null, index } = data.current ?? {}
  if (type === 'reorder-zone' && kind === 'file-tree') return { type, parentFolderId, index }
  return type === 'folder' ? { type, id: Number(id) } : undefined
}

/** A click that slips ends there, and a move would mark all that lies beside the row as changed just now. */
export const isOwnPlace = ({ parent, index }: FileTreeRow, to: FileTreeTarget) =>
  to.type === 'reorder-zone' &&
  to.parentFolderId === (parent?.item.id ?? null) &&
  (to.index === index || to.index === index + 1)

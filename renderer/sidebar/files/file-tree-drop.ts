import type { DragEndEvent } from '@dnd-kit/core'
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
  return type === 'folder' ? { type, id: id === 'root' ? id : Number(id) } : undefined
}

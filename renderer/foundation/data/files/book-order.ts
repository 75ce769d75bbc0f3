import { sortItems, type TreeRow } from '@shared/tree/tree-order'
import { groupPairs } from '@shared/utils/group-pairs'

type FolderPlace = TreeRow & { readonly id: number; readonly parent_folder_id: number | null }
type SegmentPlace = TreeRow & { readonly folder_id: number | null }

type Files<Segment> = {
  readonly folders: readonly FolderPlace[]
  readonly segments: readonly Segment[]
}

/** The segments as the book is read, folder after folder. Any that no folder leads to come last. */
export function inBookOrder<Segment extends SegmentPlace>({
  folders,
  segments,
}: Files<Segment>): readonly Segment[] {
  const children = groupPairs([
    ...folders.map(folder => [folder.parent_folder_id, toItem(folder, folder.id)] as const),
    ...segments.map(segment => [segment.folder_id, toItem(segment)] as const),
  ])
  const listed = new Set<Segment>()
  const list = (parentId: number | null) => {
    for (const { row, folderId } of sortItems(children.get(parentId) ?? [], 'folder')) {
      if (folderId === undefined) listed.add(row as Segment)
      else list(folderId)
    }
  }
  list(null)
  return [...listed, ...segments.filter(segment => !listed.has(segment))]
}

/** What stands in the book's segments in its order, and then what stands elsewhere, as it came. */
export function sortByBook<Entry extends { readonly type: string; readonly id: number }>(
  entries: readonly Entry[],
  files: Files<SegmentPlace & { readonly id: number }>,
): readonly Entry[] {
  const places = new Map(inBookOrder(files).map(({ id }, place) => [id, place]))
  const placeOf = ({ type, id }: Entry) =>
    (type === 'segment' ? places.get(id) : undefined) ?? places.size
  return entries.toSorted((a, b) => placeOf(a) - placeOf(b))
}

const toItem = (row: TreeRow, folderId?: number) => ({
  ...row,
  row,
  folderId,
  itemType: folderId === undefined ? 'segment' : 'folder',
})

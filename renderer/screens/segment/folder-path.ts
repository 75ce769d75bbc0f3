type Folder = {
  readonly id: number
  readonly name: string | null
  readonly parent_folder_id: number | null
}

/** The folders around a segment, the outermost first. */
export function folderPath<Row extends Folder>(
  folders: readonly Row[],
  folderId: number | null,
): Row[] {
  const path: Row[] = []
  let id = folderId
  while (id !== null) {
    const folder = folders.find(each => each.id === id)
    if (!folder || path.includes(folder)) break
    path.unshift(folder)
    id = folder.parent_folder_id
  }
  return path
}

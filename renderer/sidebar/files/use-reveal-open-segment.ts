import { parseEntityPath } from '@shared/content/entity-path'
import { useSetAtom } from 'jotai'
import { useEffect, useEffectEvent } from 'react'
import type { TreeFiles } from './file-tree-items'
import { setFolderOpenAtom } from './open-folders'

/** Opens the folders around a segment when its page is opened. The writer may shut them again. */
export function useRevealOpenSegment(files: TreeFiles, path: string): void {
  const setFolderOpen = useSetAtom(setFolderOpenAtom)
  const reveal = useEffectEvent((segmentId: number) => {
    const parents = new Map(files.folders.map(folder => [folder.id, folder.parent_folder_id]))
    let folderId = files.segments.find(({ id }) => id === segmentId)?.folder_id
    while (folderId && parents.has(folderId)) {
      setFolderOpen(folderId, true)
      const parentId = parents.get(folderId)
      parents.delete(folderId)
      folderId = parentId
    }
  })
  useEffect(() => {
    const page = parseEntityPath(path)
    if (page?.type === 'segment') reveal(page.id)
  }, [path])
}
